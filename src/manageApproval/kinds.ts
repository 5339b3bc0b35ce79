import {
  approvalReview,
  getApprovalList,
  getApprovalProcessDetail,
  getPurchaseLeadDefeatDetail,
  getPurchaseLeadDefeatList,
  getPurchaseOrderApprovalDetail,
  getPurchaseReturnApprovalDetail,
  getSaleLeadDefeatDetail,
  getSaleLeadDefeatList,
  getSaleOrderApprovalDetail,
  getSalePricingApprovalDetail,
  getSaleReturnApprovalDetail,
  getTicketLeadDefeatDetail,
  getTicketLeadDefeatList,
  purchaseLeadDefeatReview,
  saleLeadDefeatReview,
  ticketDefeatReview,
} from '@/common/api/module/approvalManage'
import type { ResponseEnvelope } from '@/common/api/request'
import type {
  ApprovalDetail,
  ApprovalQuery,
  ApprovalRow,
  ApprovalType,
  DefeatDecision,
  DefeatDetail,
  DefeatRow,
} from '@/common/api/types/approvalManage'
import type { WithId, Id } from '@/common/api/types/common'

/** One kind of approval, such as purchase orders: its screens, its images and its requests. */
export interface Kind<Detail = ApprovalDetail | DefeatDetail> {
  /** The route of the list. */
  listRoute: string
  /** The route of the screen that shows one approval. */
  detail: string
  title: string
  detailTitle: string
  icon: string
  /** The image behind the number of approvals on the module home. */
  backgroundImage: string
  /** The `type` in the query of the search screen. */
  searchType: string
  /** The `type` in the query of the review screen. */
  reviewType: string
  reviewTitle: string
  getRows(query: ApprovalQuery): Promise<ResponseEnvelope<(ApprovalRow | DefeatRow)[]>>
  getDetail(query: WithId): Promise<ResponseEnvelope<Detail>>
  /** Approves or rejects the next step of the approval. */
  decide(id: Id, result: 1 | 2, comment: string): Promise<unknown>
}

const getImagePath = (name: string) => `app-icon/approval/${name}.png`
const createScreens = (reviewType: string, title: string, icon: string, backgroundImage: string) => ({
  listRoute: `/manageApproval/approvalList/${reviewType}${reviewType.endsWith('Return') ? '' : 'List'}`,
  detail: `/manageApproval/approvalDetail/${reviewType}Detail`,
  title: `${title}审批`,
  detailTitle: `${title}审批详情`,
  icon: getImagePath(icon),
  backgroundImage: getImagePath(backgroundImage),
  reviewType,
  reviewTitle: `${title}审核`,
})

const decideOrderApproval: Kind['decide'] = (id, optype, remark) => approvalReview({ id, optype, remark })

/** Orders, sale prices and returns. Several reviewers approve them one after the other. */
const createOrderApprovalKind = (
  type: ApprovalType,
  getDetail: Kind<ApprovalDetail>['getDetail'],
  ...names: Parameters<typeof createScreens>
): Kind<ApprovalDetail> => ({
  ...createScreens(...names),
  searchType: String(Number(type) - 1),
  async getRows(query) {
    const response = await getApprovalList({ ...query, type })
    return { ...response, data: response.data?.list ?? [], total: response.data?.total }
  },
  getDetail,
  decide: decideOrderApproval,
})

/** The defeat of a lead or ticket. A single reviewer decides on it. */
const createDefeatKind = (
  searchType: string,
  getRows: (query: ApprovalQuery) => Promise<ResponseEnvelope<DefeatRow[]>>,
  getDetail: Kind<DefeatDetail>['getDetail'],
  review: (decision: DefeatDecision) => Promise<unknown>,
  ...names: Parameters<typeof createScreens>
): Kind<DefeatDetail> => ({
  ...createScreens(...names),
  searchType,
  getRows,
  getDetail,
  decide: (id, status, comments) => review({ id, status, comments }),
})

export const kinds = {
  '01': createOrderApprovalKind('01', getPurchaseOrderApprovalDetail, 'approvalPurchase', '采购', '01', '04'),
  '02': createOrderApprovalKind(
    '02',
    getSalePricingApprovalDetail,
    'approvalSalePrice',
    '销售定价',
    '03',
    '05',
  ),
  '03': createOrderApprovalKind('03', getSaleOrderApprovalDetail, 'approvalSale', '销售', '02', '06'),
  '04': createOrderApprovalKind(
    '04',
    getPurchaseReturnApprovalDetail,
    'approvalPurchaseReturn',
    '采购退车',
    '16',
    '14',
  ),
  '05': createOrderApprovalKind(
    '05',
    getSaleReturnApprovalDetail,
    'approvalSaleReturn',
    '销售退车',
    '17',
    '15',
  ),
  '06': createDefeatKind(
    '5',
    getPurchaseLeadDefeatList,
    getPurchaseLeadDefeatDetail,
    purchaseLeadDefeatReview,
    'approvalPurchaseClue',
    '采购线索战败',
    '21',
    '18',
  ),
  '07': createDefeatKind(
    '6',
    getTicketLeadDefeatList,
    getTicketLeadDefeatDetail,
    ticketDefeatReview,
    'approvalAssess',
    '评估工单战败',
    '23',
    '19',
  ),
  '08': createDefeatKind(
    '7',
    getSaleLeadDefeatList,
    getSaleLeadDefeatDetail,
    saleLeadDefeatReview,
    'approvalSaleClue',
    '销售线索战败',
    '22',
    '20',
  ),
} satisfies Record<ApprovalType, Kind>

/** For a `type` that this version of the app doesn't know. The approval is reviewed like that of an order. */
export const unknownKind: Pick<Kind, 'reviewTitle' | 'getDetail' | 'decide'> = {
  reviewTitle: '',
  async getDetail(query) {
    const response = await getApprovalProcessDetail(query)
    return { ...response, data: response.data && { approvalProcessDetail: response.data } }
  },
  decide: decideOrderApproval,
}
