import { reactive } from 'vue'
import { createRowBuilder } from '@/blocks/form/formRows'
import { useFormScreen } from '@/blocks/form/formScreen'
import { removeWhitespace } from '@/blocks/form/existingEntries'
import type { EventWithoutPayload, LeaveOptions } from '@/blocks/form/save'
import { firstPageQuery } from '@/blocks/list/pagedList'
import { getValuationList, saveValuationRecord } from '@/common/api/module/ticketManage'
import type { ValuationForm } from '@/common/api/types/ticketManage'
import { usePage } from '@/runtime'

const row = createRowBuilder<ValuationForm>()

/** Removes the tags from a text in HTML. Spaces separate what was in different tags. */
const toPlainText = (html: string) =>
  new DOMParser().parseFromString(html.replaceAll('<', ' <'), 'text/html').body.textContent.trim()

/**
 * A form with a price for a ticket's car and a remark: the price that a valuation request suggests, or the valuation
 * itself.
 */
export function useValuationForm(options: {
  type: '1' | 2
  label: string
  events: EventWithoutPayload[]
  leave?: () => LeaveOptions
}) {
  const { type, label, events, leave } = options
  const { id = '' } = usePage().query
  const form = reactive<ValuationForm>({ ticketId: id, type, valuationPrice: '', remark: '' })
  return useFormScreen({
    model: form,
    cards: [
      {
        rows: [
          row.integer('valuationPrice', label, { unit: '元', required: '请输入建议评估价' }),
          row.multiline('remark', '估价备注', { max: 200, required: true }),
        ],
      },
    ],
    hasTitleButton: false,
    confirm: async () => !!id,
    send: () => saveValuationRecord({ ...form }),
    findExisting: async sentValuation => {
      const { data } = await getValuationList({ ticketId: id, ...firstPageQuery })
      return data
        ?.map(valuation => ({
          summary: toPlainText(valuation.remark ?? ''),
          author: valuation.createUser,
          time: valuation.createTime,
        }))
        .filter(({ summary }) => removeWhitespace(summary).includes(removeWhitespace(sentValuation.remark)))
    },
    toast: '保存成功',
    events,
    leave,
  })
}
