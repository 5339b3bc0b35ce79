import { reactive, ref } from 'vue'
import { logFault } from '@/common/helpers/logFault'
import { emit, modal, toast, usePage, type AppEvents, type ModalOptions, type ToastOptions } from '@/runtime'

export interface SaveOptions<Answer> {
  /** The record that the form edits: before it has loaded, the tap loads it instead of saving over it. */
  record?: { loaded: boolean; reload(): Promise<void> }
  /** The first thing wrong, as the user is to read it. */
  validate?(): string | undefined
  /** A question to the user, or a step of its own that answers whether to go on. */
  confirm?: string | ModalOptions | (() => Promise<boolean>)
  send(): Promise<Answer>
  toast?: string
  toastOptions?: ToastOptions
  /** Refresh events. They go out even when the user has left in the meantime. */
  events?: readonly (keyof AppEvents)[]
  /** The same, but only when the screen has been left. */
  eventsAfter?: readonly (keyof AppEvents)[]
  /** How the screen is left: some steps back after some ms (0 steps stay), or by a move of its own. */
  leave?: { back?: number; after?: number } | ((answer: Answer) => unknown)
}

/**
 * The way of every save, removal and approval: check, ask, send, say so, tell the others, leave. Locked from
 * the tap until it fails or the screen has left, so that nothing is booked twice.
 */
export function useSave<Answer>(options: SaveOptions<Answer>) {
  const page = usePage()
  const busy = ref(false)

  /** Answers whether it was sent and accepted. `agreed`: the user has said yes in a step of the screen's own. */
  async function run(agreed = false): Promise<boolean> {
    if (busy.value) return false
    busy.value = true
    try {
      if (!(await permitted(agreed))) return (busy.value = false)
      const answer = await options.send()
      if (options.toast) toast(options.toast, options.toastOptions)
      tell(options.events)
      await leave(answer)
      tell(options.eventsAfter)
      if (typeof options.leave === 'object' && options.leave.back === 0) busy.value = false
      return true
    } catch (error) {
      logFault(error)
      return (busy.value = false)
    }
  }

  async function permitted(agreed: boolean): Promise<boolean> {
    const { record, confirm } = options
    if (record && !record.loaded) {
      await record.reload()
      return false
    }
    const wrong = options.validate?.()
    if (wrong) toast(wrong)
    if (wrong || agreed || !confirm) return !wrong
    if (typeof confirm === 'function') return confirm()
    return modal(typeof confirm === 'string' ? { content: confirm } : confirm)
  }

  async function leave(answer: Answer): Promise<void> {
    const way = options.leave ?? {}
    if (typeof way === 'function') return void (await way(answer))
    await new Promise(resolve => setTimeout(resolve, way.after ?? 1000))
    if (way.back !== 0) await page.back(way.back)
  }

  return reactive({ run, busy })
}

function tell(events: readonly (keyof AppEvents)[] = []): void {
  for (const event of events) (emit as (name: keyof AppEvents) => void)(event)
}
