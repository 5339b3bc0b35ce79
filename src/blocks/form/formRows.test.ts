import { expect, test } from 'vitest'
import { nextTick, reactive } from 'vue'
import { useStore } from '@/store'
import { createRowBuilder, useForm, setFieldValue, type FormCard } from './formRows'

interface Car {
  plate: string
  price?: number | string
  discount?: string
  fee?: string
  owner?: { phone?: string }
}

const cards: FormCard<Car>[] = [
  {
    rows: [
      { field: 'plate', label: '车牌', control: 'text', required: '请输入车牌' },
      {
        field: 'price',
        label: '价格',
        control: 'integer',
        required: ({ plate }) => plate !== '无' && '请输入价格',
        validate: (price: number) => price > 100 && '价格过高',
      },
    ],
  },
  {
    rows: [
      {
        field: 'owner.phone',
        label: '手机',
        control: 'digits',
        when: ({ plate }) => plate !== '无',
        required: '请输入手机号码',
      },
      { field: 'discount', label: '优惠', control: 'decimal' },
      { field: 'fee', control: 'decimal', placeholder: '请输入其他费用' },
    ],
  },
]

test.each<[Car, string | undefined]>([
  [{ plate: '' }, '请输入车牌'],
  [{ plate: '   ' }, '请输入车牌'],
  [{ plate: '浙A' }, '请输入价格'],
  [{ plate: '浙A', price: '.' }, '请输入价格'],
  [{ plate: '无', discount: '.' }, '请输入优惠'],
  [{ plate: '无', fee: '.' }, '请输入其他费用'],
  [{ plate: '浙A', price: 0 }, '请输入手机号码'],
  [{ plate: '浙A', price: 101 }, '价格过高'],
  [{ plate: '浙A', price: 1, owner: { phone: '1' } }, undefined],
  [{ plate: '无' }, undefined],
])('check() of %o returns %s', (car, message) => {
  expect(useForm(cards, car).check()).toBe(message)
})

test('a row that only shows a text is not validated', () => {
  const row = createRowBuilder<Car>()
  const createPriceRow = (readOnlyText: string) =>
    row.integer('price', '价格', { required: true, getReadOnlyText: () => readOnlyText })
  const check = (readOnlyText: string) =>
    useForm([{ rows: [createPriceRow(readOnlyText)] }], { plate: '', price: '***' }).check()
  expect(check('***元')).toBeUndefined()
  expect(check('')).toBe('请输入价格')
  // @ts-expect-error A date has no unit.
  row.date('plate', '车牌', { unit: '元' })
})

test('invalid values of a loaded record are accepted until the user changes them', () => {
  const row = createRowBuilder<Car>()
  const validate = (text: string) => text.length < 7 && '格式不对'
  const cards = [
    {
      rows: [
        row.text('plate', '车牌', { required: true, validate }),
        row.phone('owner.phone', '手机', { required: ({ fee }) => !fee && '请输入手机', validate }),
        row.text('discount', '优惠', { required: true, validate }),
      ],
    },
  ]
  const check = (stored: Car, change: Partial<Car> = {}) => {
    const car = { ...stored }
    const form = useForm(cards, car)
    form.acceptLoadedValues()
    Object.assign(car, change)
    return form.check()
  }
  const stored = { plate: '浙A', owner: { phone: '0571-1' }, discount: '1234567' }
  expect(check(stored)).toBeUndefined()
  expect(check({ ...stored, owner: {} })).toBeUndefined()
  expect(check({ ...stored, fee: '1', owner: {} }, { fee: '' })).toBe('请输入手机')
  expect(check({ ...stored, discount: '' })).toBe('请输入优惠')
  expect(check(stored, { plate: '浙B' })).toBe('格式不对')
  expect(check(stored, { plate: '' })).toBe('请输入车牌')
  expect(check(stored, { owner: {} })).toBe('请输入手机')
  expect(check(stored, { discount: '1' })).toBe('格式不对')
})

test('setFieldValue() creates the missing objects on the path', () => {
  const car: Car = { plate: '' }
  setFieldValue(car, 'owner.phone', '1')
  expect(car.owner).toEqual({ phone: '1' })
})

test('an error of the whole form is shown below its row until the value changes', () => {
  const car: Car = { plate: '无', price: 5 }
  const form = useForm(cards, car, () => ({
    field: 'price',
    note: '价格过低',
    toast: '价格过低（至少10元）',
  }))
  expect(form.check()).toBe('价格过低（至少10元）')
  const row = cards[0]!.rows[1]!
  expect(form.getError(row)).toBe('价格过低')
  form.setValue(row, 10)
  expect(form.getError(row)).toBe('')
})

test('the region of a record follows its store, even if the stores load after the form', async () => {
  const record = reactive({ storeId: '108' })
  useForm([{ rows: [{ field: 'storeId', control: 'store' }] }], record)
  const store = { value: 108, label: '广州番禺店' }
  useStore().mutationsStoreList([{ value: 12, label: '华南大区', children: [store] }])
  await nextTick()
  expect(record).toEqual({ storeId: 108, storeName: '广州番禺店', regionId: 12, regionName: '华南大区' })
})
