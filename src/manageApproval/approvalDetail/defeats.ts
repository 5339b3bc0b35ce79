import { createPageLoader, type ListPage } from '@/blocks/list/pagedList'
import type { InfoRow } from '@/blocks/record/InfoRows.vue'
import { getFollowUpList, getSaleFollowList } from '@/common/api/module/clueManage'
import { getFollowList } from '@/common/api/module/ticketManage'
import type { DefeatDetail } from '@/common/api/types/approvalManage'
import type { FollowUpRow } from '@/common/api/types/common'
import type { Ticket } from '@/common/api/types/ticketManage'
import { numberRow } from './orderApprovals'

interface DefeatView {
  /** How its flow is told. */
  flow: 'purchaseClueApproval' | 'saleClueApproval' | 'ticketApproval'
  /** Allows the review, among the record's own rights. */
  perm: string
  /** Those of the lead or work order; nothing for a record that doesn't name it. */
  followUps(record: DefeatDetail): ((pageNum: number) => Promise<ListPage<FollowUpRow>>) | undefined | '' | 0
  /** What was asked for, and why. */
  rows(record: DefeatDetail): InfoRow[]
}

const application = (record: DefeatDetail, number: InfoRow): InfoRow[] => [
  numberRow('审批编号', record.code),
  number,
  ['申请时间', record.applyTime],
  ['申请人', record.applyUserName],
  ['所属门店', record.storeName],
]
const followUp = (record: DefeatDetail): InfoRow[] => [
  ['跟进类型', record.followupTypeName],
  ['跟进内容', record.followupContent],
]
const pictures = ({ followupPicUrls }: DefeatDetail): InfoRow => [
  '图片',
  followupPicUrls?.length ? false : '',
]

export const defeats: Record<'06' | '07' | '08', DefeatView> = {
  '06': {
    flow: 'purchaseClueApproval',
    perm: 'purchase_lead:evaluate',
    followUps: ({ purchaseLeadId }) =>
      purchaseLeadId && createPageLoader(getFollowUpList, { purchaseLeadId }),
    rows: record => [
      ...application(record, numberRow('线索编号', record.purchaseLeadSn)),
      ['备注', record.reviewComment],
      ...followUp(record),
      pictures(record),
    ],
  },
  '07': {
    flow: 'ticketApproval',
    perm: 'ticket:review',
    followUps: ({ ticketId }) => ticketId && createPageLoader(getFollowList, { ticketId }),
    rows: record => [
      ...application(record, numberRow('工单编号', record.ticketSn)),
      ['跟进内容', record.followupContent],
      ['战败原因', `${record.defeatReasonName ?? ''} ${record.defeatReasonOther ?? ''}`],
      ['战败说明', record.defeatDescription],
      pictures(record),
    ],
  },
  '08': {
    flow: 'saleClueApproval',
    perm: 'sale_lead:evaluate',
    followUps: ({ saleLeadId }) => saleLeadId && createPageLoader(getSaleFollowList, { saleLeadId }),
    rows: record => [
      ...application(record, numberRow('线索编号', record.saleLeadSn)),
      ...followUp(record),
      pictures(record),
    ],
  },
}

/** The work order that a review is about, as its own screens know it: in km, and under its own id. */
export const ticketOf = ({ ticketId, drivenDistance, ...record }: DefeatDetail) =>
  ({
    ...record,
    id: ticketId,
    drivenDistance: drivenDistance ? Math.round(drivenDistance * 10000) : undefined,
  }) as unknown as Ticket
