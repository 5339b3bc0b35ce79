import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import type { ResponseEnvelope } from '@/common/api/request'
import { logFault } from '@/common/helpers/logFault'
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

/** For a record that is a list: one that the service leaves out is an empty one. */
export const asList = <Row>(answer: ResponseEnvelope<Row[]>) => ({ ...answer, data: answer.data ?? [] })

/** One record of a screen: loaded at once, on pull-down and on refresh events; the latest question wins. */
export function useRecord<Record>(options: RecordOptions<Record>) {
  const data = shallowRef<Record>()
  const state = ref<'loading' | 'failed' | 'empty'>('empty')
  const page = usePage()
  let asked = 0

  async function reload(): Promise<void> {
    if (!options.load) return
    const question = ++asked
    state.value = 'loading'
    try {
      const answer = await options.load()
      if (question !== asked) return
      state.value = 'empty'
      // An answer without a record says nothing new.
      if (!answer.data) return
      data.value = answer.data
      options.loaded?.(answer.data)
    } catch (error) {
      if (question === asked) state.value = 'failed'
      logFault(error)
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

  const loaded = computed(() => data.value !== undefined)
  /** For a `ListFooter` in the record's place until there is one. */
  const footer = computed(() => (loaded.value ? '' : state.value))
  return reactive({ data, loaded, footer, reload, more: reload })
}
