import { expect, test } from 'vitest'
import { birthdayIn } from './birthday'

test.for([
  ['33010619900229001X', '', 'a day that never was'],
  ['330106199202290011', '1992-02-29', 'a leap day'],
  ['33010619880517123x', '1988-05-17', 'a last letter'],
  ['330106900517123', '', 'the old number of 15 digits'],
  ['330106203005171234', '', 'a year to come'],
])('%s gives "%s": %s', ([number, day]) => expect(birthdayIn(number!, new Date(2026, 5, 1))).toBe(day))
