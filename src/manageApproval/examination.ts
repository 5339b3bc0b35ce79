import type { Standing } from '@/blocks/form/once'
import type { ApprovalDetail, DefeatDetail } from '@/common/api/types/approvalManage'
import { same } from '@/common/helpers/same'
import type { Page } from '@/runtime'
import type { Kind } from './kinds'

type Detail = ApprovalDetail | DefeatDetail

/** The decisions that a record has got so far. */
export function decisionsOf(record: Detail): Standing[] {
  if (!('approvalProcessDetail' in record)) {
    const { status, statusName, reviewUserName: by } = record as DefeatDetail
    return same(status, 1) ? [] : [{ says: statusName ?? '已审核', by }]
  }
  const { approvalInfos } = (record as ApprovalDetail).approvalProcessDetail ?? {}
  return (approvalInfos ?? [])
    .filter(step => step.approvalTime)
    .map(step => ({
      says: `${step.statusName ?? '已审核'} ${step.approvalRemark ?? ''}`.trim(),
      by: step.approvalUsername,
      at: step.approvalTime,
    }))
}

/** The service decides whichever step is next: the examination is told how far the record was when it was read. */
export const goToExamine = (page: Page, { examination: type }: Pick<Kind, 'examination'>, record: Detail) =>
  page.open('/manageApproval/approvalDetail/approvalExamine', {
    type,
    id: page.query.id,
    decided: decisionsOf(record).length,
  })
