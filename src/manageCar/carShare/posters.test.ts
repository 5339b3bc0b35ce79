import { expect, test } from 'vitest'
import { hiddenPrice } from './posters'

test.each([
  ['15.8万', '15.???'],
  ['23万', '23.???'],
  ['0.6万', '0.6'],
  ['面议', '面议'],
  ['', ''],
])('a hidden price of %j reads %j', (price, text) => expect(hiddenPrice(price)).toBe(text))
