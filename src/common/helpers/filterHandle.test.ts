import { expect, test } from 'vitest'
import type { FilterFieldType } from '@/common/api/types/configManage'
import { filterHandle } from './filterHandle'

const regions = [
  { value: 1, label: '华东', children: [{ value: 11, label: '杭州店' }] },
  { value: 2, label: '华南' },
]
const area = { provinceName: '浙江', cityCode: '3301', cityName: '杭州', areaCode: '', areaName: '' }
const store = { regionId: 1, regionName: '华东', storeId: 11, storeName: '杭州店' }
const model = { brandId: '3', brandName: '宝马', seriesId: '' }

/** Type and value of a filter field, and the request parameter. Undefined: there is none. */
test.each<[FilterFieldType, unknown, unknown]>([
  ['input', '0', '0'],
  ['input', '', undefined],
  ['select', 0, undefined],
  ['input_range', ['', ''], undefined],
  ['input_range', ['10', ''], ['10', null]],
  ['input_range', ['', '20'], [null, '20']],
  ['input_range', [0, ''], undefined],
  ['date_range', ['2024-05-01', ''], ['2024-05-01', null]],
  ['date_range', ['null', 'null'], undefined],
  ['checkbox', [0], undefined],
  ['checkbox', ['0'], ['0']],
  ['multi_select', ['a', 'b', ''], ['a', 'b', '']],
  ['multi_select', [], undefined],
  ['tree_select', [{ value: 'a' }], 'a'],
  ['tree_select', [{ value: '' }], ''],
  ['tree_select', [], undefined],
  ['tree_multi_select', null, []],
  ['tree_multi_select', '', []],
  ['tree_multi_select', [{ value: 'a' }, { value: '' }], ['a', null]],
  ['any_option_cascader', [{ value: 'a' }], [{ value: 'a' }]],
  ['area_any_select', null, undefined],
  ['area_any_select', { provinceCode: '', cityCode: '', areaCode: '' }, null],
  [
    'area_any_select',
    { provinceCode: '33', ...area },
    { provinceId: '33', provinceName: '浙江', cityId: '3301', cityName: '杭州', areaId: '', areaName: '' },
  ],
  ['region_store_select', store, store],
  ['region_store_select', { ...store, storeId: '' }, { regionId: 1, regionName: '华东' }],
  ['region_store_select', '11', store],
  ['region_store_select', 99, undefined],
  ['region_store_select', '', undefined],
  ['brand_model_select', model, model],
  ['brand_model_select', null, undefined],
])('%s %j', (fieldType, value, expected) => {
  const item = { fieldName: 'x', fieldType, value, list: regions }
  const before = JSON.stringify(item)
  expect(filterHandle([item])).toStrictEqual(expected === undefined ? {} : { x: expected })
  expect(JSON.stringify(item)).toBe(before)
})

test('if two filter fields have the same name, the last one with a value counts', () => {
  const items = ['a', 'b', ''].map(value => ({ fieldName: 'x', fieldType: 'input' as const, value }))
  expect(filterHandle(items)).toEqual({ x: 'b' })
})
