import { computed, reactive, ref, watch } from 'vue'

export interface CopyText {
  title: string
  text: string
}

/**
 * Manages the text that the user can copy and paste next to a shared car. The user selects one of the suggested texts
 * and can edit it. If the suggestions change, the text is replaced by the new version of the selected suggestion.
 */
export function useCopyTexts(getSuggestions: () => CopyText[]) {
  const suggestions = computed(getSuggestions)
  const selectedIndex = ref(0)
  const text = ref('')
  /** Replaces the text by one of the suggestions. */
  function selectSuggestion(index: number): void {
    selectedIndex.value = index
    text.value = suggestions.value[index]?.text ?? ''
  }
  const setText = (newText: string) => (text.value = newText)
  // The user may have typed a text before the first suggestions have loaded. This text is not replaced.
  watch(
    suggestions,
    (_, previousSuggestions) => {
      if (previousSuggestions?.length || !text.value) selectSuggestion(selectedIndex.value)
    },
    { immediate: true },
  )
  return reactive({ suggestions, selectedIndex, text, selectSuggestion, setText })
}

export type CopyTexts = ReturnType<typeof useCopyTexts>
