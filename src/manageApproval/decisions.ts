import type { ExistingEntry } from '@/blocks/form/existingEntries'
import type { ApprovalDetail, DefeatDetail } from '@/common/api/types/approvalManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import type { Page } from '@/runtime'
import type { Kind } from './kinds'

type Detail = ApprovalDetail | DefeatDetail

/** Returns the decisions that reviewers have already made on an order, sale price, return or defeat. */
export function getDecisions(record: Detail): ExistingEntry[] {
  if (!('approvalProcessDetail' in record)) {
    const { status, statusName, reviewUserName: author } = record as DefeatDetail
    return looseEqual(status, 1) ? [] : [{ summary: statusName ?? '已审核', author }]
  }
  const { approvalInfos } = (record as ApprovalDetail).approvalProcessDetail ?? {}
  return (approvalInfos ?? [])
    .filter(step => step.approvalTime)
    .map(step => ({
      summary: `${step.statusName ?? '已审核'} ${step.approvalRemark ?? ''}`.trim(),
      author: step.approvalUsername,
      time: step.approvalTime,
    }))
}

/**
 * Opens the form to approve or reject. It gets the number of decisions that the user has seen, because the server
 * applies a review to whichever step is next: the form must notice if another reviewer has decided in the meantime.
 */
export const openReviewForm = (page: Page, { reviewType: type }: Pick<Kind, 'reviewType'>, record: Detail) =>
  page.open('/manageApproval/approvalDetail/approvalExamine', {
    type,
    id: page.query.id,
    decided: getDecisions(record).length,
  })
