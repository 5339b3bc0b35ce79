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
import DateField from './inputs/DateField.vue'
import ComponentStoreSingleForm from './scope/component-store-single-form.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
vi.mock('vant/es/picker/style/index', () => ({}))
vi.mock('vant/es/date-picker/style/index', () => ({}))
vi.mock('vant/es/time-picker/style/index', () => ({}))

/**
 * Waits until Vue has drawn the changes, and 2 ms longer. Vue ignores an event if the element was drawn in the same
 * millisecond.
 */
async function waitUntilDrawn() {
  await flushPromises()
  await new Promise(done => setTimeout(done, 2))
}

/** Mounts a picker as a form does: each change becomes the new value of the picker. */
function mountInForm(picker: Component, props: Record<string, unknown>) {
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
      const candidates = [
        ...buttons(),
        ...page.popupLayer.querySelectorAll<HTMLElement>('.van-picker-column li'),
      ]
      const target = candidates.find(
        element => (element.getAttribute('aria-label') ?? element.textContent?.trim()) === name,
      )
      if (!target) throw new Error(`no ${name} in ${candidates.map(element => element.textContent)}`)
      target.click()
      await waitUntilDrawn()
    }
  }
  return { field, sheet: page.popupLayer, changes, buttons, tap, open: () => tap(field.get('button').text()) }
}

/** Options with the given codes, named "n1", "n2" and so on. */
const createOptions = (...codes: unknown[]) => codes.map(code => ({ code, name: `n${code}` }))
const getTickedNames = (sheet: HTMLElement) =>
  [...sheet.querySelectorAll('[aria-checked=true]')].map(row => row.textContent)

test.each([
  // Each row: the picker, the codes of its options, its value, the tapped options, the last emitted value.
  [ComponentChoiceMultiple, ['0', '1', '2', '999'], ['999'], ['n1'], ['1']],
  [ComponentChoiceMultiple, ['0', '1', '2', '999'], ['999'], ['n1', 'n1'], ['0']],
  [ComponentChoiceMultiple, ['0', '1', '2', '999'], ['1', '2'], ['n0', 'n0'], ['0']],
  [ComponentChoiceMultiple, [0, 1, 2, 999], [999], ['n1', 'n2'], [1, 2]],
  [ComponentChoiceMultiple, ['0', '1', '2'], [1, 2], ['n1'], [2]],
  [ComponentChoiceMultiple, ['0', '1', '2'], null, ['n1'], ['1']],
  [ComponentChoiceColor, ['301', '302', '999'], ['999'], ['n999'], []],
  [ComponentChoiceColor, ['301', '302', '999'], ['999'], ['n301', 'n301'], []],
  [ComponentChoiceColor, ['301', '302', '999'], ['301', '302'], ['n999'], ['999']],
])(
  '"none" and "any" can not be combined with other options of a grid (%#)',
  async (picker, codes, value, taps, expected) => {
    const originalValue = value && [...value]
    const { tap, changes } = mountInForm(picker, { choiceValue: value, data: createOptions(...codes) })
    await tap(...taps)
    expect(changes.at(-1)).toEqual(expected)
    expect(value).toEqual(originalValue)
  },
)

test.each([
  [true, null],
  [false, '1'],
])(
  'a second tap on the chosen option clears the choice only if the grid is clearable: %s',
  async (clearable, expected) => {
    const { tap, changes } = mountInForm(ComponentChoiceSingle, {
      choiceValue: 1,
      data: createOptions('0', '1'),
      clearable,
    })
    await tap('n1')
    expect(changes).toEqual([expected])
  },
)

test('a sheet that is closing ignores a second tap on its button, and can be opened again at once', async () => {
  const { tap, open, buttons, changes } = mountInForm(ComponentPopupMultiple, { data: createOptions(1, 2) })
  await open()
  const saveButton = buttons().find(button => button.textContent?.trim() === '保存')!
  await tap('n2', '保存')
  saveButton.click()
  expect(changes).toEqual([[2]])
  await open()
  await tap('n1', '保存')
  expect(changes.at(-1)).toEqual([2, 1])
})

test('a tap chooses an option, even if its value is 0, and the clear button removes it', async () => {
  const { field, tap, open, changes } = mountInForm(ComponentPopupSingle, {
    data: createOptions(0, 1),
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

test('ticks stay in the sheet until the user saves them or the form gets another value', async () => {
  const defaultValue = ['1401']
  const { field, sheet, tap, open, changes } = mountInForm(ComponentPopupMultiple, {
    choiceValue: defaultValue,
    data: createOptions('1401', '1402', '1403'),
  })
  await open()
  await tap('n1402', 'n1403', '关闭')
  expect(changes).toEqual([])
  await open()
  expect(getTickedNames(sheet)).toEqual(['n1402', 'n1403'])
  await tap('n1401', '保存')
  expect(changes).toEqual([['1401']])

  await open()
  await tap('n1402', '关闭')
  await field.setProps({ choiceValue: ['1403'] })
  await open()
  expect(getTickedNames(sheet)).toEqual(['n1403'])
  expect(defaultValue).toEqual(['1401'])
})

test.each([
  [1, ['n2'], ['2']],
  [1, ['n1'], []],
  [2, ['n2', 'n3'], ['1', '2']],
  [undefined, ['n2', 'n3', 'n1'], ['2', '3']],
])('the user can choose at most %s options from groups', async (maxLength, taps, expected) => {
  const { tap, open, changes } = mountInForm(ComponentPopupMultipleTree, {
    maxLength,
    choiceValue: createOptions('1'),
    data: [
      { code: 'a', name: 'A', children: createOptions(1, 2) },
      { code: 'b', name: 'B', children: createOptions(3) },
    ],
  })
  await open()
  await tap(...taps)
  expect((changes.at(-1) as { code: unknown }[]).map(option => String(option.code))).toEqual(expected)
})

const costs = [
  { code: 21, name: '整备', children: createOptions(2101, 2102) },
  { code: 22, name: '手续', children: createOptions(2201, 2202) },
  { code: 23, name: '其他' },
]

test('wheels show a value whether it is a number or a text, and choosing a group selects its first option', async () => {
  const { field, tap, open, changes } = mountInForm(ComponentPopupCascade, { choiceValue: '2202', data: [] })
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

test('a value without a matching option is not shown as another option', () => {
  const store = useStore()
  store.mutationsStoreList([{ value: 1, label: '华东', children: [{ value: 11, label: '江宁店' }] }])
  const tree = [{ value: 1, label: '华东', children: [{ value: '', label: '全部' }] }]
  const getText = (picker: Component, choiceValue: unknown, props = {}) =>
    mountInForm(picker, { choiceValue, ...props }).field.text()
  expect(getText(ComponentStoreSingleForm, '11')).toBe('江宁店')
  expect(getText(ComponentStoreSingleForm, 99)).toBe('请选择')
  expect(getText(ComponentPopupCascade, 99, { data: costs })).toBe('请选择')
  const props = { data: tree, props: { label: 'label', value: 'value' } }
  expect(getText(ComponentPopupCascadeEvery, { regionId: '1', storeId: null }, props)).toBe('华东/全部')
  expect(getText(ComponentPopupCascadeEvery, '11', props)).toBe('请选择')
})

const cities = [
  {
    value: '32',
    label: '江苏省',
    children: [{ value: '3201', label: '南京市', children: [{ value: '320102', label: '玄武区' }] }],
  },
  { value: '44', label: '广东省', children: [{ value: '4419', label: '东莞市' }] },
]
const createArea = (...parts: string[]) => {
  const [provinceCode, provinceName, cityCode, cityName, areaCode, areaName] = parts
  return { provinceCode, provinceName, cityCode, cityName, areaCode, areaName }
}

test('a city without districts is a complete area, and does not keep the district of another city', async () => {
  useCommonStore().addCityList(cities)
  const savedArea = createArea('32', '江苏省', '3201', '南京市', '320102', '玄武区')
  const { field, sheet, tap, open, changes } = mountInForm(ComponentChoiceCity, { choiceValue: savedArea })
  expect(field.text()).toBe('江苏省 南京市 玄武区')
  await open()
  // The wheel of the districts is still turning when the user chooses another province.
  const districtWheel = sheet.querySelectorAll('.van-picker-column')[2]!
  const touchWheel = (type: string, clientY: number) =>
    districtWheel.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientX: 0, clientY }] }))
  touchWheel('touchstart', 100)
  touchWheel('touchmove', 60)
  touchWheel('touchend', 60)
  await tap('广东省', '确定')
  expect(changes).toEqual([createArea('44', '广东省', '4419', '东莞市', '', '')])
  expect(field.text()).toBe('广东省 东莞市')
  await tap('清除')
  expect(changes.at(-1)).toEqual(createArea('', '', '', '', '', ''))
})

test.each([
  [createArea('32', '江苏省', '3201', '南京市', '', ''), '3', '请选择'],
  [createArea('32', '江苏省', '3201', '南京市', '', ''), '2', '江苏省 南京市'],
  [createArea('99', '远方省', '9901', '远方市', '990101', '远方区'), '3', '远方省 远方市 远方区'],
  [null, '3', '请选择'],
])('an area is shown only if it is complete (%#)', (choiceValue, level, text) => {
  useCommonStore().addCityList(cities)
  expect(mountInForm(ComponentChoiceCity, { choiceValue, level }).field.text()).toBe(text)
})

test.each([
  // Each row: the value of the field, the earliest and the latest day, the day on which the field opens.
  ['', '2099-01-09', undefined, '2099-01-09'],
  ['', undefined, '2020-11-30', '2020-11-30'],
  ['2026-12-28', '2027-01-09', undefined, '2027-01-09'],
  ['2026-12-28', '2026-12-01', '2027-01-09', '2026-12-28'],
])(
  'a date field opens on the nearest day that can be chosen (%#)',
  async (value, earliest, latest, expected) => {
    const { field, tap, open } = mountInForm(DateField, { modelValue: value, earliest, latest })
    await open()
    await tap('确定')
    expect(field.emitted('update:modelValue')).toEqual([[expected]])
  },
)

const vin = 'LSVAA4182E2184847'

test.each([
  // Each row: the current VIN, the pressed key, the copied text, the emitted VIN.
  [vin.slice(0, 16), '7', '', vin],
  [vin, '7', '', undefined],
  ['LS', 'O', '', undefined],
  ['LS', '删除', '', 'L'],
  ['', '删除', '', ''],
  ['LS', '粘贴', ' lsvaa 4182\ne2184847oiq', vin.toLowerCase()],
  ['', '粘贴', `VIN: ${vin}，请查收`, vin],
  ['LS', '粘贴', ' ', undefined],
])('the keyboard with the VIN "%s" handles the key %s', async (value, key, clipboard, emitted) => {
  vi.stubGlobal('navigator', { clipboard: { readText: async () => clipboard } })
  const { field, tap, open } = mountInForm(ComponentVinInputKeyBoard, { value })
  await open()
  await tap(key)
  expect(field.emitted<[string]>('input')?.[0]?.[0]).toBe(emitted)
  vi.unstubAllGlobals()
})
