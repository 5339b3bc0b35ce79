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

/** One kind of approval: its screens, and how the service is asked about it. */
export interface Kind<Detail = ApprovalDetail | DefeatDetail> {
  /** The screens of the list and of one approval. */
  list: string
  detail: string
  title: string
  detailTitle: string
  /** Its own picture, and the one behind its number in the centre. */
  icon: string
  picture: string
  /** The search's word for it. */
  searchType: string
  /** The examination's word for it. */
  examination: string
  examinationTitle: string
  getRows(query: ApprovalQuery): Promise<ResponseEnvelope<(ApprovalRow | DefeatRow)[]>>
  getDetail(query: WithId): Promise<ResponseEnvelope<Detail>>
  /** 1 approves, 2 rejects. */
  decide(id: Id, result: 1 | 2, comment: string): Promise<unknown>
}

const pictureAt = (name: string) => `app-icon/approval/${name}.png`
const screens = (examination: string, title: string, icon: string, picture: string) => ({
  list: `/manageApproval/approvalList/${examination}${examination.endsWith('Return') ? '' : 'List'}`,
  detail: `/manageApproval/approvalDetail/${examination}Detail`,
  title: `${title}审批`,
  detailTitle: `${title}审批详情`,
  icon: pictureAt(icon),
  picture: pictureAt(picture),
  examination,
  examinationTitle: `${title}审核`,
})

const decideDocument: Kind['decide'] = (id, optype, remark) => approvalReview({ id, optype, remark })

/** Documents pass step by step. */
const documentKind = (
  type: ApprovalType,
  getDetail: Kind<ApprovalDetail>['getDetail'],
  ...names: Parameters<typeof screens>
): Kind<ApprovalDetail> => ({
  ...screens(...names),
  searchType: String(Number(type) - 1),
  async getRows(query) {
    const answer = await getApprovalList({ ...query, type })
    return { ...answer, data: answer.data?.list ?? [], total: answer.data?.total }
  },
  getDetail,
  decide: decideDocument,
})

/** Whether a lead or work order may be given up is decided at once. */
const defeatKind = (
  searchType: string,
  getRows: (query: ApprovalQuery) => Promise<ResponseEnvelope<DefeatRow[]>>,
  getDetail: Kind<DefeatDetail>['getDetail'],
  review: (decision: DefeatDecision) => Promise<unknown>,
  ...names: Parameters<typeof screens>
): Kind<DefeatDetail> => ({
  ...screens(...names),
  searchType,
  getRows,
  getDetail,
  decide: (id, status, comments) => review({ id, status, comments }),
})

export const kinds = {
  '01': documentKind('01', getPurchaseOrderApprovalDetail, 'approvalPurchase', '采购', '01', '04'),
  '02': documentKind('02', getSalePricingApprovalDetail, 'approvalSalePrice', '销售定价', '03', '05'),
  '03': documentKind('03', getSaleOrderApprovalDetail, 'approvalSale', '销售', '02', '06'),
  '04': documentKind('04', getPurchaseReturnApprovalDetail, 'approvalPurchaseReturn', '采购退车', '16', '14'),
  '05': documentKind('05', getSaleReturnApprovalDetail, 'approvalSaleReturn', '销售退车', '17', '15'),
  '06': defeatKind(
    '5',
    getPurchaseLeadDefeatList,
    getPurchaseLeadDefeatDetail,
    purchaseLeadDefeatReview,
    'approvalPurchaseClue',
    '采购线索战败',
    '21',
    '18',
  ),
  '07': defeatKind(
    '6',
    getTicketLeadDefeatList,
    getTicketLeadDefeatDetail,
    ticketDefeatReview,
    'approvalAssess',
    '评估工单战败',
    '23',
    '19',
  ),
  '08': defeatKind(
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

/** A document of a kind that the app doesn't know is decided like the others. */
export const unknownKind: Pick<Kind, 'examinationTitle' | 'getDetail' | 'decide'> = {
  examinationTitle: '',
  async getDetail(query) {
    const answer = await getApprovalProcessDetail(query)
    return { ...answer, data: answer.data && { approvalProcessDetail: answer.data } }
  },
  decide: decideDocument,
}
