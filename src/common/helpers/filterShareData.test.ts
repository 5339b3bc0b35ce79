import { reactive } from 'vue'
import { expect, test } from 'vitest'
import { filterCarInfo } from './filterShareData'

test.each([
  [{}, { brandSeriesYear: '', suggestedSellingPrice: '面议', registrationDate: '未上牌' }],
  [{ brandName: '宝马', seriesName: '3系', year: 2020 }, { brandSeriesYear: '宝马 3系 2020款' }],
  [{ brandName: '宝马', seriesName: null }, { brandSeriesYear: '宝马 ' }],
  [{ suggestedSellingPrice: 12.5 }, { suggestedSellingPrice: '12.5万' }],
  [{ suggestedSellingPrice: 0 }, { suggestedSellingPrice: '0万' }],
  [{ suggestedSellingPrice: '价格面议' }, { suggestedSellingPrice: '价格面议' }],
  [{ suggestedSellingPrice: '暂未定价' }, { suggestedSellingPrice: '面议' }],
  [
    { newCarGuidePrice: null, drivenDistance: '' },
    { newCarGuidePrice: null, drivenDistance: '' },
  ],
  [
    { newCarGuidePrice: '20', drivenDistance: 3.2 },
    { newCarGuidePrice: '20万', drivenDistance: '3.2公里' },
  ],
  [{ drivenDistance: '3.2万公里' }, { drivenDistance: '3.2万公里' }],
  [{ registrationDate: '2019-05' }, { registrationDate: '2019-05上牌' }],
  [{ registrationDate: '' }, { registrationDate: '未上牌' }],
])('filterCarInfo formats the texts of %j', (car, texts) => {
  expect(filterCarInfo(car)).toMatchObject(texts)
})

test('filterCarInfo copies the car, also a reactive one, and leaves the original unchanged', () => {
  const car = reactive({ id: 1, images: ['a'], drivenDistance: 3 })
  const copy = filterCarInfo(car) as { images: string[] }
  copy.images.push('b')
  expect(car).toEqual({ id: 1, images: ['a'], drivenDistance: 3 })
  expect(filterCarInfo(null)).toEqual({})
})
