import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { pageKey } from '@/runtime/page'
import { useCommonStore, useStore } from '@/store'
import { runOnPage } from '../../tests/runOnPage'
import ComponentChoiceColor from './choice/component-choice-color.vue'
import ComponentChoiceMultiple from './choice/component-choice-multiple.vue'
import ComponentChoiceSingle from './choice/component-choice-single.vue'
import ComponentChoiceCity from './component-popup/component-choice-city.vue'
import ComponentPopupCascadeEvery from './component-popup/component-popup-cascade-every.vue'
import ComponentPopupCascade from './component-popup/component-popup-cascade.vue'
import ComponentPopupMultipleTree from './component-popup/component-popup-multiple-tree.vue'
import ComponentPopupMultiple from './component-popup/component-popup-multiple.vue'
import ComponentPopupSingle from './component-popup/component-popup-single.vue'
import ComponentVinInputKeyBoard from './inputs/component-vin-input-key-board.vue'
import ComponentStoreSingleForm from './scope/component-store-single-form.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
vi.mock('vant/es/picker/style/index', () => ({}))

/** Vue ignores an event of the very millisecond in which it drew the target. */
async function drawn() {
  await flushPromises()
  await new Promise(done => setTimeout(done, 2))
}

/** A picker in a form that writes each change into its field. */
function inForm(picker: Component, props: Record<string, unknown>) {
  const { page } = runOnPage(() => {})
  const changes: unknown[] = []
  const field = mount(picker, {
    props: {
      ...props,
      onChange(value: unknown) {
        changes.push(value)
        void field.setProps({ choiceValue: value })
      },
    },
    global: { provide: { [pageKey as symbol]: page } },
  })
  const buttons = () => [
    ...page.popupLayer.querySelectorAll('button'),
    ...field.element.querySelectorAll('button'),
  ]
  const tap = async (...names: string[]) => {
    for (const name of names) {
      const targets = [
        ...buttons(),
        ...page.popupLayer.querySelectorAll<HTMLElement>('.van-picker-column li'),
      ]
      const target = targets.find(it => (it.getAttribute('aria-label') ?? it.textContent?.trim()) === name)
      if (!target) throw new Error(`no ${name} in ${targets.map(it => it.textContent)}`)
      target.click()
      await drawn()
    }
  }
  return { field, sheet: page.popupLayer, changes, buttons, tap, open: () => tap(field.get('button').text()) }
}

const entries = (...codes: unknown[]) => codes.map(code => ({ code, name: `n${code}` }))
const ticked = (sheet: HTMLElement) =>
  [...sheet.querySelectorAll('[aria-checked=true]')].map(it => it.textContent)

test.each([
  // picker, options, bound, taps, announced last
  [ComponentChoiceMultiple, ['0', '1', '2', '999'], ['999'], ['n1'], ['1']],
  [ComponentChoiceMultiple, ['0', '1', '2', '999'], ['999'], ['n1', 'n1'], ['0']],
  [ComponentChoiceMultiple, ['0', '1', '2', '999'], ['1', '2'], ['n0', 'n0'], ['0']],
  [ComponentChoiceMultiple, [0, 1, 2, 999], [999], ['n1', 'n2'], [1, 2]],
  [ComponentChoiceMultiple, ['0', '1', '2'], [1, 2], ['n1'], [2]],
  [ComponentChoiceMultiple, ['0', '1', '2'], null, ['n1'], ['1']],
  [ComponentChoiceColor, ['301', '302', '999'], ['999'], ['n999'], []],
  [ComponentChoiceColor, ['301', '302', '999'], ['999'], ['n301', 'n301'], []],
  [ComponentChoiceColor, ['301', '302', '999'], ['301', '302'], ['n999'], ['999']],
])('"none" and "any" stand alone in a grid (%#)', async (picker, codes, bound, taps, expected) => {
  const preset = bound && [...bound]
  const { tap, changes } = inForm(picker, { choiceValue: bound, data: entries(...codes) })
  await tap(...taps)
  expect(changes.at(-1)).toEqual(expected)
  expect(bound).toEqual(preset)
})

test.each([
  [true, null],
  [false, '1'],
])('a second tap takes a single choice back only where it may be empty: %s', async (clearable, expected) => {
  const { tap, changes } = inForm(ComponentChoiceSingle, {
    choiceValue: 1,
    data: entries('0', '1'),
    clearable,
  })
  await tap('n1')
  expect(changes).toEqual([expected])
})

test('an answered sheet hears no second tap, and opens again at once', async () => {
  const { tap, open, buttons, changes } = inForm(ComponentPopupMultiple, { data: entries(1, 2) })
  await open()
  const save = buttons().find(it => it.textContent?.trim() === '保存')!
  await tap('n2', '保存')
  save.click()
  expect(changes).toEqual([[2]])
  await open()
  await tap('n1', '保存')
  expect(changes.at(-1)).toEqual([2, 1])
})

test('one tap chooses out of a list, also a value that is 0, and the cross takes it back', async () => {
  const { field, tap, open, changes } = inForm(ComponentPopupSingle, {
    data: entries(0, 1),
    choiceValue: '1',
  })
  await open()
  await tap('n0')
  expect(field.text()).toBe('n0')
  await tap('清除')
  expect(field.text()).toBe('请选择')
  expect(changes).toEqual([0, null])
  expect(field.emitted('onChagne')).toEqual([[0]])
})

test('ticks wait in the sheet for their button, until the form binds another value', async () => {
  const preset = ['1401']
  const { field, sheet, tap, open, changes } = inForm(ComponentPopupMultiple, {
    choiceValue: preset,
    data: entries('1401', '1402', '1403'),
  })
  await open()
  await tap('n1402', 'n1403', '关闭')
  expect(changes).toEqual([])
  await open()
  expect(ticked(sheet)).toEqual(['n1402', 'n1403'])
  await tap('n1401', '保存')
  expect(changes).toEqual([['1401']])

  await open()
  await tap('n1402', '关闭')
  await field.setProps({ choiceValue: ['1403'] })
  await open()
  expect(ticked(sheet)).toEqual(['n1403'])
  expect(preset).toEqual(['1401'])
})

test.each([
  [1, ['n2'], ['2']],
  [1, ['n1'], []],
  [2, ['n2', 'n3'], ['1', '2']],
  [undefined, ['n2', 'n3', 'n1'], ['2', '3']],
])('at most %s entries are chosen out of groups', async (maxLength, taps, expected) => {
  const { tap, open, changes } = inForm(ComponentPopupMultipleTree, {
    maxLength,
    choiceValue: entries('1'),
    data: [
      { code: 'a', name: 'A', children: entries(1, 2) },
      { code: 'b', name: 'B', children: entries(3) },
    ],
  })
  await open()
  await tap(...taps)
  expect((changes.at(-1) as { code: unknown }[]).map(it => String(it.code))).toEqual(expected)
})

const costs = [
  { code: 21, name: '整备', children: entries(2101, 2102) },
  { code: 22, name: '手续', children: entries(2201, 2202) },
  { code: 23, name: '其他' },
]

test('wheels open on a value whatever its type, and a group leads to its first entry', async () => {
  const { field, tap, open, changes } = inForm(ComponentPopupCascade, { choiceValue: '2202', data: [] })
  expect(field.text()).toBe('请选择')
  await field.setProps({ data: costs })
  expect(field.text()).toBe('手续/n2202')
  await open()
  await tap('确定')
  expect(changes).toEqual([2202])

  await open()
  await tap('整备', '确定')
  expect(changes.at(-1)).toBe(2101)

  await open()
  await tap('其他', '确定')
  expect(changes).toHaveLength(2)
})

test('a value that no option has shows no other option’s name', () => {
  const store = useStore()
  store.mutationsStoreList([{ value: 1, label: '华东', children: [{ value: 11, label: '江宁店' }] }])
  const tree = [{ value: 1, label: '华东', children: [{ value: '', label: '全部' }] }]
  const shown = (picker: Component, choiceValue: unknown, props = {}) =>
    inForm(picker, { choiceValue, ...props }).field.text()
  expect(shown(ComponentStoreSingleForm, '11')).toBe('江宁店')
  expect(shown(ComponentStoreSingleForm, 99)).toBe('请选择')
  expect(shown(ComponentPopupCascade, 99, { data: costs })).toBe('请选择')
  const props = { data: tree, props: { label: 'label', value: 'value' } }
  expect(shown(ComponentPopupCascadeEvery, { regionId: '1', storeId: null }, props)).toBe('华东/全部')
  expect(shown(ComponentPopupCascadeEvery, '11', props)).toBe('请选择')
})

const cities = [
  {
    value: '32',
    label: '江苏省',
    children: [{ value: '3201', label: '南京市', children: [{ value: '320102', label: '玄武区' }] }],
  },
  { value: '44', label: '广东省', children: [{ value: '4419', label: '东莞市' }] },
]
const place = (...parts: string[]) => {
  const [provinceCode, provinceName, cityCode, cityName, areaCode, areaName] = parts
  return { provinceCode, provinceName, cityCode, cityName, areaCode, areaName }
}

test('a city without districts is a whole place and keeps none of another city', async () => {
  useCommonStore().addCityList(cities)
  const bound = place('32', '江苏省', '3201', '南京市', '320102', '玄武区')
  const { field, sheet, tap, open, changes } = inForm(ComponentChoiceCity, { choiceValue: bound })
  expect(field.text()).toBe('江苏省 南京市 玄武区')
  await open()
  // The districts still turn.
  const districts = sheet.querySelectorAll('.van-picker-column')[2]!
  const finger = (type: string, clientY: number) =>
    districts.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientX: 0, clientY }] }))
  finger('touchstart', 100)
  finger('touchmove', 60)
  finger('touchend', 60)
  await tap('广东省', '确定')
  expect(changes).toEqual([place('44', '广东省', '4419', '东莞市', '', '')])
  expect(field.text()).toBe('广东省 东莞市')
  await tap('清除')
  expect(changes.at(-1)).toEqual(place('', '', '', '', '', ''))
})

test.each([
  [place('32', '江苏省', '3201', '南京市', '', ''), '3', '请选择'],
  [place('32', '江苏省', '3201', '南京市', '', ''), '2', '江苏省 南京市'],
  [place('99', '远方省', '9901', '远方市', '990101', '远方区'), '3', '远方省 远方市 远方区'],
  [null, '3', '请选择'],
])('a place is shown when it is whole (%#)', (choiceValue, level, text) => {
  useCommonStore().addCityList(cities)
  expect(inForm(ComponentChoiceCity, { choiceValue, level }).field.text()).toBe(text)
})

const vin = 'LSVAA4182E2184847'

test.each([
  // number, key, clipboard, announced
  [vin.slice(0, 16), '7', '', vin],
  [vin, '7', '', undefined],
  ['LS', 'O', '', undefined],
  ['LS', '删除', '', 'L'],
  ['', '删除', '', ''],
  ['LS', '粘贴', ' lsvaa 4182\ne2184847oiq', vin.toLowerCase()],
  ['', '粘贴', `VIN: ${vin}，请查收`, vin],
  ['LS', '粘贴', ' ', undefined],
])('the keyboard at "%s" answers the key %s', async (value, key, clipboard, announced) => {
  vi.stubGlobal('navigator', { clipboard: { readText: async () => clipboard } })
  const { field, tap, open } = inForm(ComponentVinInputKeyBoard, { value })
  await open()
  await tap(key)
  expect(field.emitted<[string]>('input')?.[0]?.[0]).toBe(announced)
  vi.unstubAllGlobals()
})
