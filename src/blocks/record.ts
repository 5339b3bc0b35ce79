import { computed, onScopeDispose, reactive, shallowRef } from 'vue'
import type { ResponseEnvelope } from '@/common/api/request'
import { onPullDown, onScroll, useEvent, usePage, type AppEvents } from '@/runtime'

export interface RecordOptions<Record> {
  /** Undefined, and nothing is asked, when the screen was opened without its subject. */
  load: (() => Promise<ResponseEnvelope<Record>>) | undefined | false | ''
  refreshOn?: (keyof AppEvents)[]
  /** After each answer that brought a record. */
  loaded?(record: Record): void
  /** What the title bar shows once the record's own head has scrolled away. */
  title?(record: Record): string
}

const headHeight = 10

/** One record of a screen: loaded at once, on pull-down and on refresh events; the latest question wins. */
export function useRecord<Record>(options: RecordOptions<Record>) {
  const data = shallowRef<Record>()
  const page = usePage()
  let asked = 0

  async function reload(): Promise<void> {
    if (!options.load) return
    const question = ++asked
    try {
      const answer = await options.load()
      // An answer without a record says nothing new.
      if (question !== asked || !answer.data) return
      data.value = answer.data
      options.loaded?.(answer.data)
    } catch (error) {
      if (error instanceof Error) console.error(error)
    }
  }

  onPullDown(reload)
  onScopeDispose(() => asked++)
  if (options.refreshOn?.length) useEvent(options.refreshOn, () => void reload())
  if (options.title) {
    const own = page.title
    onScroll(top => (page.title = top > headHeight && data.value ? options.title!(data.value) : own))
  }
  void reload()

  return reactive({ data, loaded: computed(() => data.value !== undefined), reload })
}
