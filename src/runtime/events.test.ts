import { expect, test, vi } from 'vitest'
import { withPage } from '../../tests/withPage'
import { answer, emit, useEvent } from './events'

declare module '@/runtime' {
  interface AppEvents {
    onTestChoice: [choice: number]
  }
}

test('an answer reaches the nearest asker below its picker, a refresh everybody', () => {
  const heard = vi.fn()
  const [list, form, elsewhere] = ['list', 'form', 'elsewhere'].map(
    name => withPage(() => useEvent('onTestChoice', choice => heard(name, choice))).page,
  )
  const picker = withPage(() => {}).page
  picker.below = [list!, form!, withPage(() => {}).page]
  answer(picker, 'onTestChoice', 1)
  expect(heard.mock.calls).toEqual([['form', 1]])
  answer(elsewhere!, 'onTestChoice', 2)
  expect(heard).toHaveBeenCalledOnce()
  emit('onTestChoice', 3)
  expect(heard).toHaveBeenCalledTimes(4)
  // It still slides away.
  form!.state.leaving = true
  emit('onTestChoice', 4)
  expect(heard).toHaveBeenCalledTimes(6)
})
