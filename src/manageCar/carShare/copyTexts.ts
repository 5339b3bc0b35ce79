import { computed, reactive, ref, watch } from 'vue'

export interface CopyText {
  title: string
  text: string
}

/** The texts that go with a share, and the one that the user has chosen and may change. New texts take its place. */
export function useCopyTexts(texts: () => CopyText[]) {
  const list = computed(texts)
  const chosen = ref(0)
  const text = ref('')
  function choose(at: number): void {
    chosen.value = at
    text.value = list.value[at]?.text ?? ''
  }
  const write = (words: string) => (text.value = words)
  // What the user has typed before they came stays.
  watch(list, (_, before) => (before?.length || !text.value) && choose(chosen.value), { immediate: true })
  return reactive({ list, chosen, text, choose, write })
}

export type CopyTexts = ReturnType<typeof useCopyTexts>
