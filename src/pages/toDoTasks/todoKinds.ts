import type { Component } from 'vue'
import type { ResponseEnvelope } from '@/common/api/request'
import { getAccreditationTaskList, getAuctionList } from '@/common/api/module/auctionManage'
import { getApprovalTaskList } from '@/common/api/module/approvalManage'
import {
  getPurchaseClueTaskPageList,
  getSaleClueTaskPageList,
  getTicketTaskPageList,
} from '@/common/api/module/clueManage'
import { getPurchaseFinanceTaskPageList, getSaleFinanceTaskPageList } from '@/common/api/module/financeManage'
import type { TodoData, TodoQuery } from '@/common/api/types/common'
import type { TaskCount } from '@/common/api/types/system'
import ComponentCardAssess from '@/components/cards/component-card-assess.vue'
import ComponentCardClue from '@/components/cards/component-card-clue.vue'
import ComponentFinanceList from '@/components/cards/component-finance-list.vue'
import ComponentApprovalHandle from './components/component-approval-handle.vue'
import ComponentAuctionHandle from './components/component-auction-handle.vue'
import ComponentCertificateHandle from './components/component-certificate-handle.vue'

export interface TodoKind {
  label: string
  /** The user's right to see it. */
  perm: string
  count: Exclude<keyof TaskCount, 'perms'>
  ask(query: TodoQuery): Promise<ResponseEnvelope<TodoData<object>>>
  component: Component
  inputs(rows: object[]): object
}

const data = (rows: object[]) => ({ data: rows })

/** In the order of their tabs, and of the numbers under which others open them. */
export const todoKinds: TodoKind[] = [
  {
    label: '采购线索',
    perm: 'clew:manage:purchase',
    count: 'purchaseLeadTaskCount',
    ask: getPurchaseClueTaskPageList,
    component: ComponentCardClue,
    inputs: rows => ({ type: 'purchase', data: rows }),
  },
  {
    label: '销售线索',
    perm: 'clew:manage:sale',
    count: 'saleLeadTaskCount',
    ask: getSaleClueTaskPageList,
    component: ComponentCardClue,
    inputs: rows => ({ type: 'sales', data: rows }),
  },
  {
    label: '评估工单',
    perm: 'ticket:manage',
    count: 'ticketTaskCount',
    ask: getTicketTaskPageList,
    component: ComponentCardAssess,
    inputs: data,
  },
  {
    label: '拍卖',
    perm: 'auction:manage',
    count: 'auctionTaskCount',
    ask: getAuctionList,
    component: ComponentAuctionHandle,
    inputs: data,
  },
  {
    label: '办证',
    perm: 'accreditation:manage',
    count: 'accreditationTaskCount',
    ask: getAccreditationTaskList,
    component: ComponentCertificateHandle,
    inputs: data,
  },
  {
    label: '审批',
    perm: 'approval:manage',
    count: 'approvalTaskCount',
    ask: getApprovalTaskList,
    component: ComponentApprovalHandle,
    inputs: list => ({ list }),
  },
  {
    label: '采购付款',
    perm: 'finance:manage:purchase',
    count: 'purchaseFinanceTaskCount',
    ask: getPurchaseFinanceTaskPageList,
    component: ComponentFinanceList,
    inputs: financeList => ({ type: 'purchase', financeList }),
  },
  {
    label: '销售收款',
    perm: 'finance:manage:sale',
    count: 'saleFinanceTaskCount',
    ask: getSaleFinanceTaskPageList,
    component: ComponentFinanceList,
    inputs: financeList => ({ type: 'sale', financeList }),
  },
]
