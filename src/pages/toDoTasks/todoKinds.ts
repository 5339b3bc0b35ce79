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

/** A kind of tasks. Each has its own tab on the to-do screen. */
export interface TodoKind {
  label: string
  /** The permission that the user needs to see the tab. */
  perm: string
  /** The field with the number of tasks. */
  countField: Exclude<keyof TaskCount, 'perms'>
  requestPage(query: TodoQuery): Promise<ResponseEnvelope<TodoData<object>>>
  /** The component that shows the tasks as cards. */
  component: Component
  /** Returns the props with which `component` shows the given tasks. */
  toProps(rows: object[]): object
}

const toDataProp = (rows: object[]) => ({ data: rows })

/**
 * The tabs of the to-do screen, in their order. Other screens refer to a tab by its position: `type=1` in the query opens the
 * first tab.
 */
export const todoKinds: TodoKind[] = [
  {
    label: '采购线索',
    perm: 'clew:manage:purchase',
    countField: 'purchaseLeadTaskCount',
    requestPage: getPurchaseClueTaskPageList,
    component: ComponentCardClue,
    toProps: rows => ({ type: 'purchase', data: rows }),
  },
  {
    label: '销售线索',
    perm: 'clew:manage:sale',
    countField: 'saleLeadTaskCount',
    requestPage: getSaleClueTaskPageList,
    component: ComponentCardClue,
    toProps: rows => ({ type: 'sales', data: rows }),
  },
  {
    label: '评估工单',
    perm: 'ticket:manage',
    countField: 'ticketTaskCount',
    requestPage: getTicketTaskPageList,
    component: ComponentCardAssess,
    toProps: toDataProp,
  },
  {
    label: '拍卖',
    perm: 'auction:manage',
    countField: 'auctionTaskCount',
    requestPage: getAuctionList,
    component: ComponentAuctionHandle,
    toProps: toDataProp,
  },
  {
    label: '办证',
    perm: 'accreditation:manage',
    countField: 'accreditationTaskCount',
    requestPage: getAccreditationTaskList,
    component: ComponentCertificateHandle,
    toProps: toDataProp,
  },
  {
    label: '审批',
    perm: 'approval:manage',
    countField: 'approvalTaskCount',
    requestPage: getApprovalTaskList,
    component: ComponentApprovalHandle,
    toProps: list => ({ list }),
  },
  {
    label: '采购付款',
    perm: 'finance:manage:purchase',
    countField: 'purchaseFinanceTaskCount',
    requestPage: getPurchaseFinanceTaskPageList,
    component: ComponentFinanceList,
    toProps: financeList => ({ type: 'purchase', financeList }),
  },
  {
    label: '销售收款',
    perm: 'finance:manage:sale',
    countField: 'saleFinanceTaskCount',
    requestPage: getSaleFinanceTaskPageList,
    component: ComponentFinanceList,
    toProps: financeList => ({ type: 'sale', financeList }),
  },
]
