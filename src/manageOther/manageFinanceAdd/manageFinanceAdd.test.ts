/*
 * Mounts the finance form and types percentages into one of its fields to check the upper limit.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../tests/runOnPage'
import ManageFinanceAdd from './manageFinanceAdd.vue'

// Empty modules replace the style modules of vant, whose content doesn't matter here.
vi.mock('vant/es/popup/style/index', () => ({}))
vi.mock('vant/es/picker/style/index', () => ({}))
vi.mock('vant/es/date-picker/style/index', () => ({}))
vi.mock('vant/es/time-picker/style/index', () => ({}))

test('the field for the first payment ratio rejects input above 100 percent and keeps the previous value', async () => {
  const { page } = runOnPage(() => {})
  const form = mount(ManageFinanceAdd, {
    global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
  })
  // The field is found by its position, so a new input before it would break this test.
  const ratio = form.findAll('input')[1]!
  const shownTexts = []
  // `305` is refused, so `30` stays. `100` is the limit itself and is accepted.
  for (const text of ['30', '305', '100']) {
    await ratio.setValue(text)
    shownTexts.push(ratio.element.value)
  }
  expect(shownTexts).toEqual(['30', '30', '100'])
})
