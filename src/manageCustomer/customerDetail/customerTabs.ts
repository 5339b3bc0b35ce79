import { computed, reactive, ref, shallowRef, watch, type Component } from 'vue'
import {
  createPageLoader,
  pageSize,
  toListPage,
  usePagedList,
  type ListPage,
  type PagedList,
} from '@/blocks/list/pagedList'
import { useRecord } from '@/blocks/record/record'
import { requestInBackground } from '@/common/api/request'
import { getClueList, getSaleList } from '@/common/api/module/clueManage'
import {
  getAttentionAndBrowseCont,
  getPCAttentionPage,
  getPCBrowsePage,
  getPCOperateLog,
  getPCRecommend,
} from '@/common/api/module/customerManage'
import { getSaleOrderList, purchaseOrderList } from '@/common/api/module/orderManage'
import { getCustomerTicket } from '@/common/api/module/ticketManage'
import type { Customer } from '@/common/api/types/customerManage'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import ComponentCardAssess from '@/components/cards/component-card-assess.vue'
import ComponentOperationLog from '@/components/cards/component-operation-log.vue'
import { useEvent } from '@/runtime'
import { useStore } from '@/store'
import ComponentBusinessList from './components/component-business-list.vue'
import ComponentCluePurchase from './components/component-clue-purchase.vue'
import ComponentClueSales from './components/component-clue-sales.vue'
import CustomerOrders from './components/CustomerOrders.vue'
import ComponentRecommendCar from './components/component-recommend-car.vue'

/** One list of a tab. Where a tab has several, each has a name to choose it by. */
interface Part {
  name?(): string
  /** Who may see it. */
  perm?: string
  list: PagedList<object>
  component: Component
  inputs?: object
  emptyText?: string
}

interface Tab {
  text: string
  /** Whether the customer has it. */
  when?(): unknown
  parts: Part[]
}

/** What a customer has to do with the dealer: up to seven tabs, each asking for its lists when first opened. */
export function useCustomerTabs(customerId: string, record: { data?: Customer; keepsPosition: boolean }) {
  const customer = { customerId, ...useStore().scope }
  const listOf = (load: (pageNum: number) => Promise<ListPage<object>>) =>
    usePagedList<object>({ load, autoLoad: false, reloadsOnPullDown: false }) as PagedList<object>

  const saleLeads = listOf(createPageLoader(getSaleList, customer))
  const purchaseLeads = listOf(createPageLoader(getClueList, customer))
  const tickets = listOf(createPageLoader(getCustomerTicket, customer))
  const saleOrders = listOf(createPageLoader(getSaleOrderList, customer))
  const purchaseOrders = listOf(createPageLoader(purchaseOrderList, customer))
  const log = listOf(createPageLoader(getPCOperateLog, customer))

  const seen = useRecord({ load: () => getAttentionAndBrowseCont(customer), autoLoad: false })
  const followed = listOf(createPageLoader(getPCAttentionPage, customer))
  /** What the service lets the user make of the browsing record. */
  const browseAction = ref<unknown>()
  const browsed = listOf(async pageNum => {
    const answer = await getPCBrowsePage({ ...customer, pageNum, pageSize })
    browseAction.value = answer.extraInfo
    return toListPage(answer)
  })

  const cars = ref({ storeCount: 0, groupCount: 0 })
  const recommended = [1, 2].map(queryType =>
    listOf(async pageNum => {
      const answer = await getPCRecommend({ ...customer, queryType, pageNum, pageSize })
      Object.assign(cars.value, answer.extraInfo)
      return toListPage(answer)
    }),
  )

  const emptyText = '抱歉，暂无符合条件的订单'
  const leads: Part[] = [
    {
      perm: 'clew:manage:sale',
      name: () => `销售线索(${saleLeads.total})`,
      list: saleLeads,
      component: ComponentClueSales,
    },
    {
      perm: 'clew:manage:purchase',
      name: () => `采购线索(${purchaseLeads.total})`,
      list: purchaseLeads,
      component: ComponentCluePurchase,
    },
  ]
  const orders: Part[] = [
    {
      perm: 'order:manage:sale',
      name: () => '销售订单',
      list: saleOrders,
      component: CustomerOrders,
      inputs: { type: 0 },
      emptyText,
    },
    {
      perm: 'order:manage:purchase',
      name: () => '采购订单',
      list: purchaseOrders,
      component: CustomerOrders,
      inputs: { type: 1 },
      emptyText,
    },
  ]
  const business = [
    {
      name: () => `关注车辆(${seen.data?.attentionCount || 0})`,
      list: followed,
      component: ComponentBusinessList,
    },
    {
      name: () => `浏览记录(${seen.data?.browseContCount || 0})`,
      list: browsed,
      component: ComponentBusinessList,
    },
  ]
  const recommendation = recommended.map((list, at) => ({
    name: () => (at ? `本集团(${cars.value.groupCount || 0})` : `本店(${cars.value.storeCount || 0})`),
    list,
    component: ComponentRecommendCar,
  }))
  const perms = shallowRef<string[]>()
  const allows = (perm: string) => () => perms.value?.includes(perm)
  const all: Tab[] = [
    { text: '客户信息', parts: [] },
    { text: '线索', parts: leads },
    {
      text: '工单',
      when: allows('ticket:manage'),
      parts: [{ list: tickets, component: ComponentCardAssess }],
    },
    { text: '订单', parts: orders },
    { text: '商机', parts: business },
    { text: '推荐车辆', parts: recommendation },
    {
      text: '操作日志',
      when: allows('customer:query_log'),
      parts: [{ list: log, component: ComponentOperationLog }],
    },
  ]

  /** The user's role may change while the customer is open. */
  const permitted = ({ parts }: Tab) => parts.filter(({ perm }) => !perm || isHaveAuthority(perm))
  const isThere = (tab: Tab) => (!tab.when || tab.when()) && (!tab.parts.length || permitted(tab).length > 0)
  const shown = computed(() => (perms.value ? all.filter(isThere) : []))
  const current = shallowRef<Tab>()
  // Of a tab that stays, a list may have come that nobody has asked for.
  watch(shown, tabs => current.value && select(tabs.includes(current.value) ? current.value : tabs[0]!))
  /** Which list of a tab is on show, by the tab's name. */
  const places = ref<Record<string, number>>({})
  const parts = computed(() => (current.value ? permitted(current.value) : []))
  const part = computed(() => parts.value[places.value[current.value?.text ?? ''] ?? 0] ?? parts.value[0])

  const asked = new Set<PagedList<object>>()
  function ask({ list }: Part): void {
    // The first work order may come at any time.
    if (asked.has(list) && (list !== tickets || list.total || list.loading)) return
    asked.add(list)
    void list.reload()
  }

  function select(tab: Tab): void {
    current.value = tab
    if (tab.parts === business && !asked.has(followed) && !asked.has(browsed)) void seen.reload()
    // Names with numbers need all lists; the recommended cars bring both numbers with either.
    if (tab.parts === recommendation) ask(part.value!)
    else parts.value.forEach(ask)
  }

  function choose(at: number): void {
    places.value[current.value!.text] = at
    if (current.value!.parts === recommendation) forget(part.value!.list)
    ask(part.value!)
  }

  /** Lists that are asked for anew when they are next opened; until then they stay as they are. */
  function forget(...lists: PagedList<object>[]): void {
    for (const list of lists) asked.delete(list)
  }

  watch(
    () => record.data,
    data => {
      if (!data?.perms) return
      perms.value = data.perms
      const place = record.keepsPosition && shown.value.find(tab => tab === current.value)
      if (!place) places.value = { ...places.value, 线索: 0, 订单: 0 }
      // What was saved elsewhere may show in any of them; whoever has scrolled far keeps his place.
      else forget(...[...asked].filter(list => list !== part.value?.list || list.rows.length <= pageSize))
      const follow = () => select(place || shown.value[0]!)
      if (record.keepsPosition) requestInBackground(follow, true)
      else follow()
    },
  )
  useEvent('onRefreshCustomerDetail', () => forget(...[...asked].filter(list => list !== tickets)))

  /** The cars that the customer has looked at are on show, and a sales lead can be made of them. */
  const canTurnIntoLead = computed(
    () => part.value?.list === browsed && browseAction.value === 'customer:convert_clue',
  )
  function turnedIntoLead(): void {
    forget(saleLeads)
    void browsed.reload()
  }

  return reactive({ shown, current, parts, part, select, choose, canTurnIntoLead, turnedIntoLead })
}
