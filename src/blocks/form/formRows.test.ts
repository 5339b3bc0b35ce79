import { expect, test } from 'vitest'
import { useForm, write, type FormCard } from './formRows'

interface Car {
  plate: string
  price?: number | string
  owner?: { phone?: string }
}

const cards: FormCard<Car>[] = [
  {
    rows: [
      { field: 'plate', label: '车牌', control: 'text', required: '请输入车牌' },
      {
        field: 'price',
        label: '价格',
        control: 'whole',
        required: ({ plate }) => plate !== '无' && '请输入价格',
        rule: (price: number) => price > 100 && '价格过高',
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
    ],
  },
]

test.each<[Car, string | undefined]>([
  [{ plate: '' }, '请输入车牌'],
  [{ plate: '浙A' }, '请输入价格'],
  [{ plate: '浙A', price: 0 }, '请输入手机号码'],
  [{ plate: '浙A', price: 101 }, '价格过高'],
  [{ plate: '浙A', price: 1, owner: { phone: '1' } }, undefined],
  [{ plate: '无' }, undefined],
])('%o: %s', (car, failure) => {
  expect(useForm(cards, car).check()).toBe(failure)
})

test('a value is written where its record does not exist yet', () => {
  const car: Car = { plate: '' }
  write(car, 'owner.phone', '1')
  expect(car.owner).toEqual({ phone: '1' })
})
