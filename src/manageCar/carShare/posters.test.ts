/*
 * Checks how a poster masks a price, and that the copy texts still read well if a car has no
 * mileage or fixed price.
 */
import { expect, test } from 'vitest'
import type { ShareInfo } from '@/common/api/types/carManage'
import { maskPriceDigits } from './posters'
import { createSingleCarTexts } from './singleCarTexts'

test.each([
  ['15.8万', '15.???'],
  ['23万', '23.???'],
  ['0.6万', '0.6'],
  ['面议', '面议'],
  ['', ''],
])('a poster that hides the exact price shows %j as %j', (price, text) =>
  expect(maskPriceDigits(price)).toBe(text),
)

test.each(['面议', '价格面议'])(
  'texts of a car without mileage, priced %j, have no incomplete sentence',
  price => {
    const texts = createSingleCarTexts({ name: '宝马3系' }, { sharerPhone: '138' } as ShareInfo, price)
    const lines = texts.flatMap(({ text }) => text.split('\n'))
    expect(lines).toContain('【🚗行驶里程】-')
    expect(lines).toContain('宝马3系，价格面议')
    // Finds a comma at the end of a line, two commas in a row, and a mileage label without its
    // value.
    expect(lines.filter(line => /，$|，，|里程，/.test(line))).toEqual([])
  },
)
