import { reactive, ref } from 'vue'
import { acrossBreaks, boxPatience } from '@/common/api/lane'
import { inBackground, isRefusal, questionIn, type ResponseEnvelope } from '@/common/api/request'
import { logFault } from '@/common/helpers/logFault'
import { today } from '@/common/helpers/tools'
import {
  beginSave,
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
type Words<Subject> = string | ((subject: Subject) => string | undefined)

type Question = string | ModalOptions

/** What stands where something was sent, as the user is told of it: only he knows whether it is his. */
export interface Standing {
  /** "定金 5000元" */
  says: string
  by?: unknown
  at?: unknown
}

type LookUp<Sent> = (sent: Sent) => Promise<readonly Standing[] | null | undefined>

export interface SaveOptions<Answer, Subject, Model = Subject> {
  /** The record that the form edits: before it has loaded, the tap loads it instead of saving over it. */
  record?: { loaded: boolean; reload(): Promise<void> }
  /** The first thing wrong, as the user is to read it. */
  validate?(subject: Subject): string | undefined
  /** A question to the user, or a step of its own that answers whether to go on, or what to ask. */
  confirm?: Question | ((subject: Subject) => Promise<Question | boolean>)
  send(subject: Subject): Promise<Answer>
  /**
   * For what makes a record or adds an amount. After a lost answer, and before anything is sent again, it looks for what
   * equals that which the user had typed then: a copy of `model`, or of the subject. Nothing at all in place of a list:
   * nobody can know.
   */
  once?: LookUp<Model> | false | ''
  model?: Model
  /** The service asks back before it saves; true sends once more. Without this its words are shown. */
  ask?(question: ResponseEnvelope): Promise<boolean>
  /** Said of what was saved, with a tick or without one. */
  success?: Words<Subject>
  toast?: Words<Subject>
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
 * until it fails or the screen has left, so that nothing is booked twice; what the user has left is not sent any more.
 * `run` takes what is to be saved or removed, if there are several.
 */
export function useSave<Answer, Subject = void, Model = Subject>(
  options: SaveOptions<Answer, Subject, Model>,
) {
  const page = usePage()
  const busy = ref(false)
  const { once } = options
  /** What was sent without an answer, by its text: nobody knows what became of it. */
  const lost = new Map<string, Subject>()
  const typed = (subject: Subject) => JSON.stringify(options.model ?? subject ?? null)
  let hasLeft = false
  let endLoading = () => {}
  /** Whoever gives up before an answer must find elsewhere what has arrived, lest it be made once more. */
  const tellOfLost = () => lost.size && tell([...(options.events ?? []), ...(options.eventsAfter ?? [])])
  onUnload(() => {
    hasLeft = true
    tellOfLost()
    endLoading()
  })

  /** Answers whether it was sent and accepted. */
  async function run(subject: Subject): Promise<boolean> {
    if (busy.value) return false
    busy.value = true
    try {
      const fate = once && lost.size ? await fateOfLost(once, subject) : 'open'
      // It leads on with what was sent then: the user may have tapped something else by now.
      if (fate === 'arrived')
        return await finish({ code: '00000', data: null } as Answer, [...lost.values()].at(-1)!, true)
      const accepted = fate === 'open' && (await permitted(subject)) && (await send(subject))
      if (!accepted) return false
      sayDone(subject)
      return await finish(accepted.answer, subject)
    } catch (error) {
      logFault(error)
      return false
    } finally {
      busy.value = false
    }
  }

  /** Whether what was sent has arrived, as the user says, or something may be sent. */
  async function fateOfLost(
    lookUp: LookUp<Model>,
    subject: Subject,
  ): Promise<'arrived' | 'open' | 'unknown'> {
    endLoading = openLoading('加载中...', { forcedEnd: false })
    const sent = [...lost.keys()].map(text => JSON.parse(text) as Model)
    const lookUps = () => inBackground(() => Promise.all(sent.map(lookUp)), true)
    // The next tap may come within the same break: the question waits for what is true.
    const lists = await acrossBreaks(lookUps, { patience: boxPatience })
      .catch(() => [undefined])
      .finally(endLoading)
    if (hasLeft) return 'unknown'
    const found = lists.flatMap(list => list ?? [])
    if (found.length) {
      const lines = new Set(found.map(sentence))
      if (!lost.has(typed(subject))) lines.add('之后的修改未保存')
      const question = {
        content: [...lines].join('\n'),
        cancelText: '返回',
        confirmText: '再次提交',
        confirmColor: 'var(--color-danger)',
      }
      return (await modal(question)) ? 'open' : 'arrived'
    }
    const question = { content: '无法确认上次提交是否成功，是否再次提交？', confirmText: '再次提交' }
    return lists.every(list => list) || (await modal(question)) ? 'open' : 'unknown'
  }

  async function finish(answer: Answer, subject: Subject, atOnce = false): Promise<true> {
    lost.clear()
    tell(options.events)
    await leave(answer, subject, atOnce)
    tell(options.eventsAfter)
    return true
  }

  function sayDone(subject: Subject): void {
    const { success, toast: plain, toastOptions } = options
    const words = success ?? plain
    const text = typeof words === 'function' ? words(subject) : words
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
    const question = typeof confirm === 'function' ? await confirm(subject) : confirm
    if (typeof question === 'boolean' || hasLeft) return question === true
    return modal(typeof question === 'string' ? { content: question } : question)
  }

  async function send(subject: Subject): Promise<{ answer: Answer } | undefined> {
    if (hasLeft) return
    // The form is closed to touch as long as it takes: what was changed meanwhile would not be saved.
    endLoading = openLoading('加载中...', { forcedEnd: false, lasting: !!once })
    const endSave = beginSave(page, !!once)
    const sent = typed(subject)
    let answer
    try {
      answer = await options.send(subject)
    } catch (failure) {
      // It may be done all the same: whoever shows the record asks for it anew.
      if (!isRefusal(failure)) {
        lost.set(sent, subject)
        tellOfLost()
      }
      throw failure
    } finally {
      endLoading()
      endSave()
    }
    const question = questionIn(answer)
    if (!question) return { answer }
    if (options.ask) return (await options.ask(question)) ? send(subject) : undefined
    toast(question.msg || question.message || '数据返回失败')
  }

  async function leave(answer: Answer, subject: Subject, atOnce: boolean): Promise<void> {
    const { leave } = options
    const way = typeof leave === 'function' ? await leave(answer, subject) : (leave ?? {})
    if (way && !atOnce) await new Promise(resolve => setTimeout(resolve, way.after ?? 1000))
    // A saved form never stays open, lest it be saved again: neither under another screen nor after a failed move.
    if (way?.back !== 0) await page.finish(way?.back)
  }

  return reactive({ run, busy })
}

/** "10:05 小王已提交“定金 5000元”"; a day other than today is named. */
export function sentence({ says, by, at }: Standing): string {
  const time = String(at ?? '').replaceAll('/', '-')
  return `${time.replace(today(), '')} ${by ?? ''}已提交“${says}”`.trim()
}

function tell(events: readonly PlainEvent[] = []): void {
  for (const event of events) (emit as (name: PlainEvent) => void)(event)
}
