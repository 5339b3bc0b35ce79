import { createPageLoader, type ListPage } from '@/blocks/list/pagedList'
import type { InfoRow } from '@/blocks/record/InfoRows.vue'
import { getFollowUpList, getSaleFollowList } from '@/common/api/module/clueManage'
import { getFollowList } from '@/common/api/module/ticketManage'
import { ApprovalType, type DefeatDetail } from '@/common/api/types/approvalManage'
import type { FollowUpRow } from '@/common/api/types/common'
import type { Ticket } from '@/common/api/types/ticketManage'
import { createNumberRow } from './orderApprovals'

/** Loads one page of follow-ups. */
type FollowUpLoader = (pageNum: number) => Promise<ListPage<FollowUpRow>>

/** What the screen of a defeat shows and loads. It depends on the kind of record that ends as a defeat. */
interface DefeatContent {
  /** The `type` of the component that shows the steps of the approval. */
  flowType: 'purchaseClueApproval' | 'saleClueApproval' | 'ticketApproval'
  /** The permission to review the defeat. The server sends it in the `perms` of the record. */
  reviewPermission: string
  /** Returns the function that loads the follow-ups of the lead or ticket, or nothing if its id is missing. */
  getFollowUpLoader(record: DefeatDetail): FollowUpLoader | undefined
  /** Returns the details of the application, including its reason. */
  getInfoRows(record: DefeatDetail): InfoRow[]
}

const createApplicationRows = (record: DefeatDetail, numberRow: InfoRow): InfoRow[] => [
  createNumberRow('审批编号', record.code),
  numberRow,
  ['申请时间', record.applyTime],
  ['申请人', record.applyUserName],
  ['所属门店', record.storeName],
]
const createFollowUpRows = (record: DefeatDetail): InfoRow[] => [
  ['跟进类型', record.followupTypeName],
  ['跟进内容', record.followupContent],
]
/** Creates the label above the photos. Without photos the row shows "-". */
const createPhotoRow = ({ followupPicUrls }: DefeatDetail): InfoRow => [
  '图片',
  followupPicUrls?.length ? false : '',
]

export const defeatContents = {
  [ApprovalType.purchaseLeadDefeat]: {
    flowType: 'purchaseClueApproval',
    reviewPermission: 'purchase_lead:evaluate',
    getFollowUpLoader: ({ purchaseLeadId }) =>
      purchaseLeadId ? createPageLoader(getFollowUpList, { purchaseLeadId }) : undefined,
    getInfoRows: record => [
      ...createApplicationRows(record, createNumberRow('线索编号', record.purchaseLeadSn)),
      ['备注', record.reviewComment],
      ...createFollowUpRows(record),
      createPhotoRow(record),
    ],
  },
  [ApprovalType.ticketDefeat]: {
    flowType: 'ticketApproval',
    reviewPermission: 'ticket:review',
    getFollowUpLoader: ({ ticketId }) =>
      ticketId ? createPageLoader(getFollowList, { ticketId }) : undefined,
    getInfoRows: record => [
      ...createApplicationRows(record, createNumberRow('工单编号', record.ticketSn)),
      ['跟进内容', record.followupContent],
      ['战败原因', `${record.defeatReasonName ?? ''} ${record.defeatReasonOther ?? ''}`],
      ['战败说明', record.defeatDescription],
      createPhotoRow(record),
    ],
  },
  [ApprovalType.saleLeadDefeat]: {
    flowType: 'saleClueApproval',
    reviewPermission: 'sale_lead:evaluate',
    getFollowUpLoader: ({ saleLeadId }) =>
      saleLeadId ? createPageLoader(getSaleFollowList, { saleLeadId }) : undefined,
    getInfoRows: record => [
      ...createApplicationRows(record, createNumberRow('线索编号', record.saleLeadSn)),
      ...createFollowUpRows(record),
      createPhotoRow(record),
    ],
  },
} satisfies Partial<Record<ApprovalType, DefeatContent>>

/** Converts a defeat to the ticket that it belongs to: `id` becomes that of the ticket, and the mileage is in 公里. */
export const toTicket = ({ ticketId, drivenDistance, ...record }: DefeatDetail) =>
  ({
    ...record,
    id: ticketId,
    drivenDistance: drivenDistance ? Math.round(drivenDistance * 10000) : undefined,
  }) as unknown as Ticket
