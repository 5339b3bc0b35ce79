import type { ExistingEntry } from '@/blocks/form/existingEntries'
import { ApprovalStatus, type ApprovalDetail, type DefeatDetail } from '@/common/api/types/approvalManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import type { Page } from '@/runtime'
import type { ApprovalKind } from './kinds'

type Detail = ApprovalDetail | DefeatDetail

const isDefeat = (record: Detail): record is DefeatDetail => !('approvalProcessDetail' in record)

/** Returns the decisions that reviewers have already made on an order, sale price, return or defeat. */
export const getDecisions = (record: Detail): ExistingEntry[] =>
  isDefeat(record) ? getDefeatDecisions(record) : getStepDecisions(record)

/** Returns the decision on a defeat, or an empty list while it is pending. A defeat has only one reviewer. */
function getDefeatDecisions({ status, statusName, reviewUserName }: DefeatDetail): ExistingEntry[] {
  if (looseEqual(status, ApprovalStatus.pending)) return []
  return [{ summary: statusName ?? '已审核', author: reviewUserName }]
}

/** Returns the decisions of all reviewers who have approved or rejected a step of the approval. */
function getStepDecisions({ approvalProcessDetail }: ApprovalDetail): ExistingEntry[] {
  const steps = approvalProcessDetail?.approvalInfos ?? []
  return steps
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
export const openReviewForm = (
  page: Page,
  { reviewType }: Pick<ApprovalKind, 'reviewType'>,
  record: Detail,
) =>
  page.open('/manageApproval/approvalDetail/approvalExamine', {
    type: reviewType,
    id: page.query.id,
    decided: getDecisions(record).length,
  })
