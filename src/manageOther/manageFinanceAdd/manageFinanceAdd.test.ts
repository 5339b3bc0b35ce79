import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../tests/runOnPage'
import ManageFinanceAdd from './manageFinanceAdd.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
vi.mock('vant/es/picker/style/index', () => ({}))
vi.mock('vant/es/date-picker/style/index', () => ({}))
vi.mock('vant/es/time-picker/style/index', () => ({}))

test('a ratio that is refused does not stay in the field, where the user would take it for saved', async () => {
  const { page } = runOnPage(() => {})
  const form = mount(ManageFinanceAdd, {
    global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
  })
  const ratio = form.findAll('input')[1]!
  const shown = []
  for (const text of ['30', '305', '100']) {
    await ratio.setValue(text)
    shown.push(ratio.element.value)
  }
  expect(shown).toEqual(['30', '30', '100'])
})
