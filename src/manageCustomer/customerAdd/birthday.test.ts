/*
 * Checks `getBirthday` with the clock fixed at 1 June 2026 (months count from 0), so that the year
 * 2030 stays in the future.
 */
import { expect, test } from 'vitest'
import { getBirthday } from './birthday'

test.for([
  ['33010619900229001X', '', 'the date does not exist'],
  ['330106199202290011', '1992-02-29', 'the date is a leap day'],
  ['33010619880517123x', '1988-05-17', 'the last character is a letter'],
  ['330106900517123', '', 'the previous format has 15 digits'],
  ['330106203005171234', '', 'the date is in the future'],
])('%s gives "%s": %s', ([idNumber, birthday]) =>
  expect(getBirthday(idNumber!, new Date(2026, 5, 1))).toBe(birthday),
)
