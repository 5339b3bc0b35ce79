import { expect, test, vi } from 'vitest'
import { runOnPage } from '../../tests/runOnPage'
import { emitToOpener, emit, useEvent } from './events'

declare module '@/runtime' {
  interface AppEvents {
    onTestChoice: [choice: number]
  }
}

test('emitToOpener() reaches the nearest screen in the opener chain that listens, emit() all open screens', () => {
  const onChoice = vi.fn()
  const [list, form, elsewhere] = ['list', 'form', 'elsewhere'].map(
    name => runOnPage(() => useEvent('onTestChoice', choice => onChoice(name, choice))).page,
  )
  const picker = runOnPage(() => {}).page
  picker.openerChain = [list!, form!, runOnPage(() => {}).page]
  emitToOpener(picker, 'onTestChoice', 1)
  expect(onChoice.mock.calls).toEqual([['form', 1]])
  emitToOpener(elsewhere!, 'onTestChoice', 2)
  expect(onChoice).toHaveBeenCalledOnce()
  emit('onTestChoice', 3)
  expect(onChoice).toHaveBeenCalledTimes(4)
  // The form is closing: its animation is still running.
  form!.state.isClosing = true
  emit('onTestChoice', 4)
  expect(onChoice).toHaveBeenCalledTimes(6)
})
