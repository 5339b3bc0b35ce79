import { createPageLoader, type ListPage } from '@/blocks/list/pagedList'
import type { InfoRow } from '@/blocks/record/InfoRows.vue'
import { getFollowUpList, getSaleFollowList } from '@/common/api/module/clueManage'
import { getFollowList } from '@/common/api/module/ticketManage'
import {
  ApprovalType,
  type ApprovalDetailByType,
  type DefeatDetail,
  type LeadDefeatDetail,
  type TicketDefeatDetail,
} from '@/common/api/types/approvalManage'
import type { FollowUpRow } from '@/common/api/types/common'
import type { Ticket } from '@/common/api/types/ticketManage'
import { createNumberRow, type OrderApprovalType } from './orderApprovals'

/** Loads one page of follow-ups. */
type FollowUpLoader = (pageNum: number) => Promise<ListPage<FollowUpRow>>

/**
 * What a reviewer sees of a lead or ticket that ends without a deal. Purchase leads, sales leads and tickets differ.
 */
interface DefeatContent<Detail extends DefeatDetail> {
  /** The `type` of the component that shows the steps of the approval. */
  flowType: 'purchaseClueApproval' | 'saleClueApproval' | 'ticketApproval'
  /** The permission to approve or reject. The server sends the user's permissions in the `perms` of the record. */
  reviewPermission: string
  /** Returns the function that loads the follow-ups of the lead or ticket. Returns undefined if its id is missing. */
  getFollowUpLoader(record: Detail): FollowUpLoader | undefined
  /** Returns who has applied to end the lead or ticket, when, and for which reason. */
  getInfoRows(record: Detail): InfoRow[]
}

/** Creates the rows about the application. `numberRow` contains the number of the lead or ticket. */
const createApplicationRows = (record: DefeatDetail, numberRow: InfoRow): InfoRow[] => [
  createNumberRow('审批编号', record.code),
  numberRow,
  ['申请时间', record.applyTime],
  ['申请人', record.applyUserName],
  ['所属门店', record.storeName],
]
/** Creates the rows about the last contact with the customer. */
const createFollowUpRows = (record: LeadDefeatDetail): InfoRow[] => [
  ['跟进类型', record.followupTypeName],
  ['跟进内容', record.followupContent],
]
/** Creates the label above the photos. If there are no photos, the row shows "-". */
function createPhotoRow({ followupPicUrls }: DefeatDetail): InfoRow {
  const hasPhotos = !!followupPicUrls?.length
  // `false` hides the text of a row. An empty text is shown as "-".
  return ['图片', hasPhotos ? false : '']
}

/** The types of approvals for leads and tickets that end without a deal. */
export type DefeatApprovalType = Exclude<ApprovalType, OrderApprovalType>

export const defeatContents: {
  [Type in DefeatApprovalType]: DefeatContent<ApprovalDetailByType[Type]>
} = {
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
}

/**
 * Returns the ticket that shall end without a deal. The application for this has an `id` of its own, and its mileage is
 * in 万公里 instead of 公里.
 */
export const toTicket = ({ ticketId, drivenDistance, ...record }: TicketDefeatDetail) =>
  ({
    ...record,
    id: ticketId,
    drivenDistance: drivenDistance ? Math.round(drivenDistance * 10000) : undefined,
  }) as Ticket
