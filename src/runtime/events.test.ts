import { expect, test, vi } from 'vitest'
import { runOnPage } from '../../tests/runOnPage'
import { emitToOpener, emit, useEvent } from './events'

declare module '@/runtime' {
  interface AppEvents {
    onTestChoice: [choice: number]
  }
}

test('an answer reaches the nearest asker below its picker, a refresh everybody', () => {
  const heard = vi.fn()
  const [list, form, elsewhere] = ['list', 'form', 'elsewhere'].map(
    name => runOnPage(() => useEvent('onTestChoice', choice => heard(name, choice))).page,
  )
  const picker = runOnPage(() => {}).page
  picker.openerChain = [list!, form!, runOnPage(() => {}).page]
  emitToOpener(picker, 'onTestChoice', 1)
  expect(heard.mock.calls).toEqual([['form', 1]])
  emitToOpener(elsewhere!, 'onTestChoice', 2)
  expect(heard).toHaveBeenCalledOnce()
  emit('onTestChoice', 3)
  expect(heard).toHaveBeenCalledTimes(4)
  // It still slides away.
  form!.state.isClosing = true
  emit('onTestChoice', 4)
  expect(heard).toHaveBeenCalledTimes(6)
})
