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

/** One of the lists of a tab. If a tab has several lists, the user selects one by a button above the rows. */
interface SubTab {
  /** Returns the text of the button. */
  getLabel?(): string
  /** The permission that the user needs to see the list. */
  perm?: string
  list: PagedList<object>
  component: Component
  props?: object
  emptyText?: string
}

interface Tab {
  text: string
  /** Returns whether the user sees this tab. */
  when?(): unknown
  subTabs: SubTab[]
}

/** The tabs below a customer. Each tab loads its lists when the user selects it for the first time. */
export function useCustomerTabs(customerId: string, record: { data?: Customer; keepsPosition: boolean }) {
  const customerQuery = { customerId, ...useStore().scope }
  const createList = (load: (pageNum: number) => Promise<ListPage<object>>) =>
    usePagedList<object>({ load, autoLoad: false, reloadsOnPullDown: false }) as PagedList<object>

  const saleLeads = createList(createPageLoader(getSaleList, customerQuery))
  const purchaseLeads = createList(createPageLoader(getClueList, customerQuery))
  const tickets = createList(createPageLoader(getCustomerTicket, customerQuery))
  const saleOrders = createList(createPageLoader(getSaleOrderList, customerQuery))
  const purchaseOrders = createList(createPageLoader(purchaseOrderList, customerQuery))
  const log = createList(createPageLoader(getPCOperateLog, customerQuery))

  const carCounts = useRecord({ load: () => getAttentionAndBrowseCont(customerQuery), autoLoad: false })
  const carsOfInterest = createList(createPageLoader(getPCAttentionPage, customerQuery))
  /** What the user may do with the viewed cars: "customer:convert_clue" if they may create a sales lead from them. */
  const viewedCarsAction = ref<unknown>()
  const viewedCars = createList(async pageNum => {
    const response = await getPCBrowsePage({ ...customerQuery, pageNum, pageSize })
    viewedCarsAction.value = response.extraInfo
    return toListPage(response)
  })

  const recommendationCounts = ref({ storeCount: 0, groupCount: 0 })
  const recommendationLists = [1, 2].map(queryType =>
    createList(async pageNum => {
      const response = await getPCRecommend({ ...customerQuery, queryType, pageNum, pageSize })
      Object.assign(recommendationCounts.value, response.extraInfo)
      return toListPage(response)
    }),
  )

  const emptyText = '抱歉，暂无符合条件的订单'
  const leadLists: SubTab[] = [
    {
      perm: 'clew:manage:sale',
      getLabel: () => `销售线索(${saleLeads.total})`,
      list: saleLeads,
      component: ComponentClueSales,
    },
    {
      perm: 'clew:manage:purchase',
      getLabel: () => `采购线索(${purchaseLeads.total})`,
      list: purchaseLeads,
      component: ComponentCluePurchase,
    },
  ]
  const orderLists: SubTab[] = [
    {
      perm: 'order:manage:sale',
      getLabel: () => '销售订单',
      list: saleOrders,
      component: CustomerOrders,
      props: { type: 0 },
      emptyText,
    },
    {
      perm: 'order:manage:purchase',
      getLabel: () => '采购订单',
      list: purchaseOrders,
      component: CustomerOrders,
      props: { type: 1 },
      emptyText,
    },
  ]
  const opportunityLists = [
    {
      getLabel: () => `关注车辆(${carCounts.data?.attentionCount || 0})`,
      list: carsOfInterest,
      component: ComponentBusinessList,
    },
    {
      getLabel: () => `浏览记录(${carCounts.data?.browseContCount || 0})`,
      list: viewedCars,
      component: ComponentBusinessList,
    },
  ]
  const recommendations = recommendationLists.map((list, index) => ({
    getLabel: () =>
      index
        ? `本集团(${recommendationCounts.value.groupCount || 0})`
        : `本店(${recommendationCounts.value.storeCount || 0})`,
    list,
    component: ComponentRecommendCar,
  }))
  const customerPerms = shallowRef<string[]>()
  const hasPermission = (perm: string) => () => customerPerms.value?.includes(perm)
  const allTabs: Tab[] = [
    { text: '客户信息', subTabs: [] },
    { text: '线索', subTabs: leadLists },
    {
      text: '工单',
      when: hasPermission('ticket:manage'),
      subTabs: [{ list: tickets, component: ComponentCardAssess }],
    },
    { text: '订单', subTabs: orderLists },
    { text: '商机', subTabs: opportunityLists },
    { text: '推荐车辆', subTabs: recommendations },
    {
      text: '操作日志',
      when: hasPermission('customer:query_log'),
      subTabs: [{ list: log, component: ComponentOperationLog }],
    },
  ]

  /**
   * Returns the lists that the user may see. This may change while the screen is open, if the user gets another role.
   */
  const getPermittedSubTabs = ({ subTabs }: Tab) =>
    subTabs.filter(({ perm }) => !perm || isHaveAuthority(perm))
  const isVisible = (tab: Tab) =>
    (!tab.when || tab.when()) && (!tab.subTabs.length || getPermittedSubTabs(tab).length > 0)
  const visibleTabs = computed(() => (customerPerms.value ? allTabs.filter(isVisible) : []))
  const currentTab = shallowRef<Tab>()
  // If the permissions change, the current tab may disappear, or get a list that has not been loaded yet.
  watch(
    visibleTabs,
    tabs => currentTab.value && selectTab(tabs.includes(currentTab.value) ? currentTab.value : tabs[0]!),
  )
  /** The position of the selected list in each tab, by the text of the tab. */
  const selectedIndexes = ref<Record<string, number>>({})
  const subTabs = computed(() => (currentTab.value ? getPermittedSubTabs(currentTab.value) : []))
  const currentSubTab = computed(
    () => subTabs.value[selectedIndexes.value[currentTab.value?.text ?? ''] ?? 0] ?? subTabs.value[0],
  )

  /** The lists that are not loaded again when the user selects them. */
  const loadedLists = new Set<PagedList<object>>()
  function loadRows({ list }: SubTab): void {
    // An empty list of tickets is always loaded again, because the first ticket may have been created since.
    if (loadedLists.has(list) && (list !== tickets || list.total || list.loading)) return
    loadedLists.add(list)
    void list.reload()
  }

  function selectTab(tab: Tab): void {
    currentTab.value = tab
    if (tab.subTabs === opportunityLists && !loadedLists.has(carsOfInterest) && !loadedLists.has(viewedCars))
      void carCounts.reload()
    // The labels contain the number of rows, so all lists must be loaded. Each list of recommended cars returns both
    // numbers.
    if (tab.subTabs === recommendations) loadRows(currentSubTab.value!)
    else subTabs.value.forEach(loadRows)
  }

  function selectSubTab(index: number): void {
    selectedIndexes.value[currentTab.value!.text] = index
    if (currentTab.value!.subTabs === recommendations) markOutdated(currentSubTab.value!.list)
    loadRows(currentSubTab.value!)
  }

  /** Lets lists load again when the user selects them the next time. Until then they keep their rows. */
  function markOutdated(...lists: PagedList<object>[]): void {
    for (const list of lists) loadedLists.delete(list)
  }

  watch(
    () => record.data,
    data => {
      if (!data?.perms) return
      customerPerms.value = data.perms
      const keptTab = record.keepsPosition && visibleTabs.value.find(tab => tab === currentTab.value)
      if (!keptTab) selectedIndexes.value = { ...selectedIndexes.value, 线索: 0, 订单: 0 }
      // Something was saved since, which may change any list. But a reload would remove the further pages of the
      // current list, and with them the rows that the user is looking at.
      else
        markOutdated(
          ...[...loadedLists].filter(
            list => list !== currentSubTab.value?.list || list.rows.length <= pageSize,
          ),
        )
      const updateTab = () => selectTab(keptTab || visibleTabs.value[0]!)
      if (record.keepsPosition) requestInBackground(updateTab, true)
      else updateTab()
    },
  )
  useEvent('onRefreshCustomerDetail', () =>
    markOutdated(...[...loadedLists].filter(list => list !== tickets)),
  )

  /** Whether the user sees the viewed cars of the customer and may create a sales lead from them. */
  const canCreateLead = computed(
    () => currentSubTab.value?.list === viewedCars && viewedCarsAction.value === 'customer:convert_clue',
  )
  function onLeadCreated(): void {
    markOutdated(saleLeads)
    void viewedCars.reload()
  }

  return reactive({
    visibleTabs,
    currentTab,
    subTabs,
    currentSubTab,
    selectTab,
    selectSubTab,
    canCreateLead,
    onLeadCreated,
  })
}
