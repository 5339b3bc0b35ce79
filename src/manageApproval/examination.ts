import type { ApprovalDetail, DefeatDetail } from '@/common/api/types/approvalManage'
import type { Page } from '@/runtime'
import type { Kind } from './kinds'

type Detail = ApprovalDetail | DefeatDetail

/** How many decisions a record has got so far. */
export function decidedIn(record: Detail): number {
  if (!('approvalProcessDetail' in record)) return record.status === 1 ? 0 : 1
  const { approvalInfos } = (record as ApprovalDetail).approvalProcessDetail ?? {}
  return approvalInfos?.filter(step => step.approvalTime).length ?? 0
}

/** The service decides whichever step is next: the examination is told how far the record was when it was read. */
export const goToExamine = (page: Page, { examination: type }: Pick<Kind, 'examination'>, record: Detail) =>
  page.open('/manageApproval/approvalDetail/approvalExamine', {
    type,
    id: page.query.id,
    decided: decidedIn(record),
  })
