import { computed, reactive, ref, watch } from 'vue'

export interface CopyText {
  title: string
  text: string
}

/**
 * The texts that the user can copy and paste next to what they share. They select one of the suggestions and can change
 * it. When the suggestions change, the selected one replaces the text.
 */
export function useCopyTexts(getSuggestions: () => CopyText[]) {
  const suggestions = computed(getSuggestions)
  const selectedIndex = ref(0)
  const text = ref('')
  function select(index: number): void {
    selectedIndex.value = index
    text.value = suggestions.value[index]?.text ?? ''
  }
  const setText = (newText: string) => (text.value = newText)
  // The first suggestions don't replace a text that the user has typed before they were loaded.
  watch(
    suggestions,
    (_, previousSuggestions) => {
      if (previousSuggestions?.length || !text.value) select(selectedIndex.value)
    },
    { immediate: true },
  )
  return reactive({ suggestions, selectedIndex, text, select, setText })
}

export type CopyTexts = ReturnType<typeof useCopyTexts>
