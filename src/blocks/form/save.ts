import { reactive, ref } from 'vue'
import { isRefusal, questionIn, type ResponseEnvelope } from '@/common/api/request'
import { logFault } from '@/common/helpers/logFault'
import {
  emit,
  modal,
  onUnload,
  openLoading,
  toast,
  usePage,
  type AppEvents,
  type ModalOptions,
  type ToastOptions,
} from '@/runtime'
import type { bookOnce, Found } from './once'

/** Events that carry nothing: an event with a payload can't be announced by its name alone. */
export type PlainEvent = {
  [Name in keyof AppEvents]: AppEvents[Name] extends [] ? Name : never
}[keyof AppEvents]

/** So many steps back after so many ms; with 0 steps the screen stays. */
export interface Way {
  back?: number
  after?: number
}
/** The screen stays, ready for the next tap. */
export const stay: Way = { back: 0, after: 0 }

/** Text, or what it depends on once the answer is there. */
type Words = string | (() => string | undefined)

export interface SaveOptions<Answer, Subject> {
  /** The record that the form edits: before it has loaded, the tap loads it instead of saving over it. */
  record?: { loaded: boolean; reload(): Promise<void> }
  /** The first thing wrong, as the user is to read it. */
  validate?(subject: Subject): string | undefined
  /** A question to the user, or a step of its own that answers whether to go on. */
  confirm?: string | ModalOptions | ((subject: Subject) => Promise<boolean>)
  send(subject: Subject): Promise<Answer>
  /** For what makes a record or adds an amount: `bookOnce({ … })`. */
  once?: ReturnType<typeof bookOnce> | false | ''
  /** The service asks back before it saves; true sends once more. Without this its words are shown. */
  ask?(question: ResponseEnvelope): Promise<boolean>
  /** Said of what was saved, with a tick or without one. */
  success?: Words
  toast?: Words
  toastOptions?: ToastOptions
  /** Refresh events. They go out even when the user has left in the meantime. */
  events?: readonly PlainEvent[]
  /** The same, but only when the screen has been left. */
  eventsAfter?: readonly PlainEvent[]
  /** How the screen is left, one step back after a second if not told. A function may also move by itself. */
  leave?: Way | ((answer: Answer, subject: Subject) => Way | void | Promise<Way | void>)
}

/**
 * The way of every save, removal and approval: check, ask, send, say so, tell the others, leave. Locked from the tap
 * until it fails or the screen has left, so that nothing is booked twice. `run` takes what is to be saved or removed,
 * if there are several.
 */
export function useSave<Answer, Subject = void>(options: SaveOptions<Answer, Subject>) {
  const page = usePage()
  const busy = ref(false)
  const { once } = options
  let isUnanswered = false
  let hasLeft = false
  let endLoading = () => {}
  /** Whoever gives up before an answer must find elsewhere what has arrived, lest it be made once more. */
  const tellOfUnanswered = () =>
    isUnanswered && tell([...(options.events ?? []), ...(options.eventsAfter ?? [])])
  onUnload(() => {
    hasLeft = true
    tellOfUnanswered()
    // What must not happen twice keeps the phone closed until its fate is known.
    if (!once) endLoading()
  })

  /** Answers whether it was sent and accepted. */
  async function run(subject: Subject): Promise<boolean> {
    if (busy.value) return false
    busy.value = true
    try {
      const fate = once ? await once.fate() : 'send'
      if (!fate) return false
      if (fate !== 'send') {
        isUnanswered = false
        if (!fate.isChanged || !fate.adopt) return await finish(answerOf<Answer>(fate), subject, fate)
        fate.adopt()
      }
      const accepted = (await permitted(subject)) && (await send(subject))
      return !!accepted && (await finish(accepted.answer, subject))
    } catch (error) {
      logFault(error)
      return false
    } finally {
      busy.value = false
    }
  }

  async function finish(answer: Answer, subject: Subject, found?: Found): Promise<true> {
    if (found?.isChanged) {
      const content = `已保存的是“${found.says}”，之后的修改未保存，请核对`
      await modal({ content, showCancel: false })
    } else sayDone()
    tell(options.events)
    await leave(answer, subject)
    tell(options.eventsAfter)
    return true
  }

  function sayDone(): void {
    const { success, toast: plain, toastOptions } = options
    const words = success ?? plain
    const text = typeof words === 'function' ? words() : words
    if (text) toast(text, success ? { icon: 'success', ...toastOptions } : toastOptions)
  }

  async function permitted(subject: Subject): Promise<boolean> {
    const { record, confirm } = options
    if (record && !record.loaded) {
      await record.reload()
      return false
    }
    const wrong = options.validate?.(subject)
    if (wrong) toast(wrong)
    if (wrong || !confirm) return !wrong
    if (typeof confirm === 'function') return confirm(subject)
    return modal(typeof confirm === 'string' ? { content: confirm } : confirm)
  }

  async function send(subject: Subject): Promise<{ answer: Answer } | undefined> {
    // The form is closed to touch as long as it takes: what was changed meanwhile would not be saved.
    if (once || !hasLeft) endLoading = openLoading('加载中...', { forcedEnd: false, lasting: !!once })
    let answer
    try {
      if (once) await once.sending()
      answer = await options.send(subject)
      isUnanswered = false
    } catch (failure) {
      if (!isRefusal(failure)) isUnanswered = true
      else if (once) once.answered(false)
      if (hasLeft) tellOfUnanswered()
      throw failure
    } finally {
      endLoading()
    }
    const question = questionIn(answer)
    if (once) once.answered(!question)
    if (!question) return { answer }
    if (options.ask) return (await options.ask(question)) ? send(subject) : undefined
    toast(question.msg || question.message || '数据返回失败')
  }

  async function leave(answer: Answer, subject: Subject): Promise<void> {
    const { leave } = options
    const way = typeof leave === 'function' ? await leave(answer, subject) : (leave ?? {})
    if (way) await new Promise(resolve => setTimeout(resolve, way.after ?? 1000))
    // A saved form never stays open, lest it be saved again: neither under another screen nor after a failed move.
    if (way?.back !== 0) await page.finish(way?.back)
  }

  return reactive({ run, busy })
}

/** What the service would have answered. */
const answerOf = <Answer>({ answer }: Found) => ({ code: '00000', data: answer }) as Answer

function tell(events: readonly PlainEvent[] = []): void {
  for (const event of events) (emit as (name: PlainEvent) => void)(event)
}
