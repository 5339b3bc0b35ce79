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
import {
  ApprovalType,
  type ApprovalDetail,
  type ApprovalDetailByType,
  type ApprovalQuery,
  type ApprovalRow,
  type DefeatDecision,
  type DefeatDetail,
  type DefeatRow,
} from '@/common/api/types/approvalManage'
import type { Id, ReviewResult, WithId } from '@/common/api/types/common'

/** One kind of approval, such as purchase orders: its screens, its images and its requests. */
export interface ApprovalKind<Detail = ApprovalDetail | DefeatDetail> {
  /** The route of the list. */
  listRoute: string
  /** The route of the screen that shows one approval. */
  detailRoute: string
  title: string
  detailTitle: string
  icon: string
  /** The image behind the number of approvals, on the first screen of the approval module. */
  backgroundImage: string
  /** The `type` in the query of the search screen. */
  searchType: string
  /** The `type` in the query of the review screen. */
  reviewType: string
  reviewTitle: string
  getRows(query: ApprovalQuery): Promise<ResponseEnvelope<(ApprovalRow | DefeatRow)[]>>
  getDetail(query: WithId): Promise<ResponseEnvelope<Detail>>
  /** Approves or rejects the next step of the approval. */
  decide(id: Id, result: ReviewResult, comment: string): Promise<unknown>
}

/** The parts of names from which the routes, titles and image paths of a kind of approval are built. */
interface KindNames {
  reviewType: string
  /** The beginning of all titles, such as "采购" for "采购审批". */
  subject: string
  icon: string
  backgroundImage: string
}

const getImagePath = (name: string) => `app-icon/approval/${name}.png`

/** Creates the routes, titles and images for the screens of one kind of approval. */
function createScreens(
  type: ApprovalType,
  { reviewType, subject, icon, backgroundImage }: KindNames,
): Omit<ApprovalKind, 'getRows' | 'getDetail' | 'decide'> {
  // The routes of the lists end with "List", except those of purchase returns and sale returns.
  const listName = reviewType.endsWith('Return') ? reviewType : `${reviewType}List`
  return {
    listRoute: `/manageApproval/approvalList/${listName}`,
    detailRoute: `/manageApproval/approvalDetail/${reviewType}Detail`,
    title: `${subject}审批`,
    detailTitle: `${subject}审批详情`,
    icon: getImagePath(icon),
    backgroundImage: getImagePath(backgroundImage),
    // The search screen has numbers of its own, which start at 0. For example, it uses "0" for the type "01".
    searchType: String(Number(type) - 1),
    reviewType,
    reviewTitle: `${subject}审核`,
  }
}

const reviewOrderApproval: ApprovalKind['decide'] = (id, optype, remark) =>
  approvalReview({ id, optype, remark })

/** Describes the approval of orders, sale prices or returns. Several reviewers decide one after the other. */
const createOrderApprovalKind = <Detail extends ApprovalDetail>(
  type: ApprovalType,
  names: KindNames,
  getDetail: ApprovalKind<Detail>['getDetail'],
): ApprovalKind<Detail> => ({
  ...createScreens(type, names),
  /** Loads a page of approvals. Moves the list and the total to the fields in which the callers expect them. */
  async getRows(query) {
    const response = await getApprovalList({ ...query, type })
    return { ...response, data: response.data?.list ?? [], total: response.data?.total }
  },
  getDetail,
  decide: reviewOrderApproval,
})

/** Describes the approval needed to end a lead or ticket without a deal. A single reviewer decides on it. */
const createDefeatKind = <Detail extends DefeatDetail>(
  type: ApprovalType,
  names: KindNames,
  requests: {
    getRows: (query: ApprovalQuery) => Promise<ResponseEnvelope<DefeatRow[]>>
    getDetail: ApprovalKind<Detail>['getDetail']
    review: (decision: DefeatDecision) => Promise<unknown>
  },
): ApprovalKind<Detail> => ({
  ...createScreens(type, names),
  getRows: requests.getRows,
  getDetail: requests.getDetail,
  decide: (id, status, comments) => requests.review({ id, status, comments }),
})

export const approvalKinds: { [Type in ApprovalType]: ApprovalKind<ApprovalDetailByType[Type]> } = {
  [ApprovalType.purchaseOrder]: createOrderApprovalKind(
    ApprovalType.purchaseOrder,
    { reviewType: 'approvalPurchase', subject: '采购', icon: '01', backgroundImage: '04' },
    getPurchaseOrderApprovalDetail,
  ),
  [ApprovalType.salePrice]: createOrderApprovalKind(
    ApprovalType.salePrice,
    { reviewType: 'approvalSalePrice', subject: '销售定价', icon: '03', backgroundImage: '05' },
    getSalePricingApprovalDetail,
  ),
  [ApprovalType.saleOrder]: createOrderApprovalKind(
    ApprovalType.saleOrder,
    { reviewType: 'approvalSale', subject: '销售', icon: '02', backgroundImage: '06' },
    getSaleOrderApprovalDetail,
  ),
  [ApprovalType.purchaseReturn]: createOrderApprovalKind(
    ApprovalType.purchaseReturn,
    { reviewType: 'approvalPurchaseReturn', subject: '采购退车', icon: '16', backgroundImage: '14' },
    getPurchaseReturnApprovalDetail,
  ),
  [ApprovalType.saleReturn]: createOrderApprovalKind(
    ApprovalType.saleReturn,
    { reviewType: 'approvalSaleReturn', subject: '销售退车', icon: '17', backgroundImage: '15' },
    getSaleReturnApprovalDetail,
  ),
  [ApprovalType.purchaseLeadDefeat]: createDefeatKind(
    ApprovalType.purchaseLeadDefeat,
    { reviewType: 'approvalPurchaseClue', subject: '采购线索战败', icon: '21', backgroundImage: '18' },
    {
      getRows: getPurchaseLeadDefeatList,
      getDetail: getPurchaseLeadDefeatDetail,
      review: purchaseLeadDefeatReview,
    },
  ),
  [ApprovalType.ticketDefeat]: createDefeatKind(
    ApprovalType.ticketDefeat,
    { reviewType: 'approvalAssess', subject: '评估工单战败', icon: '23', backgroundImage: '19' },
    { getRows: getTicketLeadDefeatList, getDetail: getTicketLeadDefeatDetail, review: ticketDefeatReview },
  ),
  [ApprovalType.saleLeadDefeat]: createDefeatKind(
    ApprovalType.saleLeadDefeat,
    { reviewType: 'approvalSaleClue', subject: '销售线索战败', icon: '22', backgroundImage: '20' },
    { getRows: getSaleLeadDefeatList, getDetail: getSaleLeadDefeatDetail, review: saleLeadDefeatReview },
  ),
}

/** Used if this version of the app doesn't know the type of an approval. The user can review it like an order. */
export const unknownKind: Pick<ApprovalKind, 'reviewTitle' | 'getDetail' | 'decide'> = {
  reviewTitle: '',
  /** Loads the steps of the approval, and returns them in the same field as for an order. */
  async getDetail(query) {
    const response = await getApprovalProcessDetail(query)
    return { ...response, data: response.data && { approvalProcessDetail: response.data } }
  },
  decide: reviewOrderApproval,
}
