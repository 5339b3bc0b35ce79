import { reactive } from 'vue'
import { createRowBuilder } from '@/blocks/form/formRows'
import { useFormScreen } from '@/blocks/form/formScreen'
import { removeWhitespace } from '@/blocks/form/existingEntries'
import type { EventWithoutPayload, LeaveOptions } from '@/blocks/form/save'
import { firstPageQuery } from '@/blocks/list/pagedList'
import { getValuationList, saveValuationRecord } from '@/common/api/module/ticketManage'
import type { Id } from '@/common/api/types/common'
import type { ValuationForm } from '@/common/api/types/ticketManage'
import { usePage } from '@/runtime'

const row = createRowBuilder<ValuationForm>()

/** Converts HTML to plain text. A space before each tag separates the texts of different elements. */
const toPlainText = (html: string) =>
  new DOMParser().parseFromString(html.replaceAll('<', ' <'), 'text/html').body.textContent.trim()

/**
 * Returns the valuations whose text contains the sent remark. The server adds other texts to the remark. If the response to
 * a save was lost, one of them may be the saved valuation.
 */
async function findValuations(ticketId: Id, sentRemark: string) {
  const { data: valuations } = await getValuationList({ ticketId, ...firstPageQuery })
  return valuations
    ?.map(({ remark, createUser, createTime }) => ({
      summary: toPlainText(remark ?? ''),
      author: createUser,
      time: createTime,
    }))
    .filter(({ summary }) => removeWhitespace(summary).includes(removeWhitespace(sentRemark)))
}

/**
 * Creates the form in which the user enters a price for a ticket's car, with a remark. The price is a suggestion (valuation
 * request, 通知估价) or the final purchase price (valuation, 估价).
 */
export function useValuationForm(options: {
  type: ValuationForm['type']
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
    findExisting: ({ remark }) => findValuations(id, remark),
    toast: '保存成功',
    events,
    leave,
  })
}
