import type { ExistingEntry } from '@/blocks/form/existingEntries'
import type { ApprovalDetail, DefeatDetail } from '@/common/api/types/approvalManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import type { Page } from '@/runtime'
import type { Kind } from './kinds'

type Detail = ApprovalDetail | DefeatDetail

/** The decisions that a record has got so far. */
export function decisionsOf(record: Detail): ExistingEntry[] {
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

/** The service decides whichever step is next: the examination is told how far the record was when it was read. */
export const goToExamine = (page: Page, { examination: type }: Pick<Kind, 'examination'>, record: Detail) =>
  page.open('/manageApproval/approvalDetail/approvalExamine', {
    type,
    id: page.query.id,
    decided: decisionsOf(record).length,
  })
