import { ref, watch, type Ref } from 'vue'
import { onScroll, usePage } from '@/runtime'

/** If the user has scrolled down by more than this number of pixels, the title bar shows the title of the screen. */
const maxScrollTop = 10

/**
 * Shows the title of the loaded record in the title bar. The title bar shows the title of the screen instead if the
 * record has no title, or if the user has scrolled down.
 */
export function useRecordTitle<Data>(
  data: Ref<Data | undefined>,
  getTitle: (record: Data) => string | null | undefined,
): void {
  const page = usePage()
  const screenTitle = page.title
  const isScrolled = ref(false)
  onScroll(scrollTop => (isScrolled.value = scrollTop > maxScrollTop))
  watch([data, isScrolled], () => {
    const recordTitle = data.value && !isScrolled.value ? getTitle(data.value) : ''
    page.title = recordTitle || screenTitle
  })
}
