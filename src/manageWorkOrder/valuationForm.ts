import { reactive } from 'vue'
import { rowsFor } from '@/blocks/form/formRows'
import { useFormScreen } from '@/blocks/form/formScreen'
import { lettersOf } from '@/blocks/form/once'
import type { PlainEvent, Way } from '@/blocks/form/save'
import { firstPage } from '@/blocks/list/pagedList'
import { getValuationList, saveValuationRecord } from '@/common/api/module/ticketManage'
import type { ValuationForm } from '@/common/api/types/ticketManage'
import { usePage } from '@/runtime'

const row = rowsFor<ValuationForm>()

/** What a formatted text says, in one line. */
const textOf = (html: string) =>
  new DOMParser().parseFromString(html.replaceAll('<', ' <'), 'text/html').body.textContent.trim()

/** A price for a work order's car with a note: one that is asked for ("1"), or the decision (2). */
export function useValuationForm(options: {
  type: '1' | 2
  label: string
  events: PlainEvent[]
  leave?: () => Way
}) {
  const { type, label, events, leave } = options
  const { id = '' } = usePage().query
  const form = reactive<ValuationForm>({ ticketId: id, type, valuationPrice: '', remark: '' })
  return useFormScreen({
    model: form,
    cards: [
      {
        rows: [
          row.whole('valuationPrice', label, { unit: '元', required: '请输入建议评估价' }),
          row.long('remark', '估价备注', { max: 200, required: true }),
        ],
      },
    ],
    titleButton: false,
    confirm: async () => !!id,
    send: () => saveValuationRecord({ ...form }),
    once: async sent => {
      const { data } = await getValuationList({ ticketId: id, ...firstPage })
      return data
        ?.map(row => ({ says: textOf(row.remark ?? ''), by: row.createUser, at: row.createTime }))
        .filter(({ says }) => lettersOf(says).includes(lettersOf(sent.remark)))
    },
    toast: '保存成功',
    events,
    leave,
  })
}
