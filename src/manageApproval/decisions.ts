import type { ExistingEntry } from '@/blocks/form/existingEntries'
import { ApprovalStatus, type ApprovalDetail, type DefeatDetail } from '@/common/api/types/approvalManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import type { Page } from '@/runtime'
import type { ApprovalKind } from './kinds'

type Detail = ApprovalDetail | DefeatDetail

/** Whether the approval is about a lead or ticket that ends without a deal. */
const isDefeat = (record: Detail): record is DefeatDetail => !('approvalProcessDetail' in record)

/** Returns the decisions that reviewers have already made in an approval. */
export const getDecisions = (record: Detail): ExistingEntry[] =>
  isDefeat(record) ? getDefeatDecisions(record) : getStepDecisions(record)

/**
 * Returns the decision on the end of a lead or ticket. Only one reviewer decides, so the list has at most one entry.
 */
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
 * Opens the form in which the user approves or rejects. `decided` is the number of decisions that the user has seen.
 * With this number the form notices if another reviewer decides in the meantime.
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
