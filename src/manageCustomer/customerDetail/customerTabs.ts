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
import { RecommendationScope, type Customer } from '@/common/api/types/customerManage'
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

/** One of the lists of a tab. If a tab has several lists, the user selects one with the buttons above the rows. */
interface SubTab {
  /** Returns the text of the button. */
  getLabel?(): string
  /** The permission that the user needs to see the list. */
  permission?: string
  list: PagedList<object>
  component: Component
  props?: object
  emptyText?: string
}

interface Tab {
  text: string
  /** The permission that the user needs to see the tab. The server grants it for each customer separately. */
  customerPermission?: string
  subTabs: SubTab[]
}

/** Creates a list that is not loaded until the user selects its tab. */
const createList = (load: (pageNum: number) => Promise<ListPage<object>>) =>
  usePagedList<object>({ load, autoLoad: false, reloadsOnPullDown: false }) as PagedList<object>

/** Creates the lists of all tabs, and the numbers that some buttons show. */
function useCustomerLists(customerId: string) {
  const query = { customerId, ...useStore().scope }

  const saleLeads = createList(createPageLoader(getSaleList, query))
  const purchaseLeads = createList(createPageLoader(getClueList, query))
  const tickets = createList(createPageLoader(getCustomerTicket, query))
  const saleOrders = createList(createPageLoader(getSaleOrderList, query))
  const purchaseOrders = createList(createPageLoader(purchaseOrderList, query))
  const log = createList(createPageLoader(getPCOperateLog, query))

  const carCounts = useRecord({ load: () => getAttentionAndBrowseCont(query), autoLoad: false })
  const carsOfInterest = createList(createPageLoader(getPCAttentionPage, query))
  /** Is "customer:convert_clue" if the user may create a sales lead from the cars that the customer has viewed. */
  const viewedCarsAction = ref<unknown>()
  const viewedCars = createList(async pageNum => {
    const response = await getPCBrowsePage({ ...query, pageNum, pageSize })
    viewedCarsAction.value = response.extraInfo
    return toListPage(response)
  })

  const recommendationCounts = reactive({ storeCount: 0, groupCount: 0 })
  /**
   * Creates a list of cars to recommend, either from the store or from the whole institution. `scopeCode` is a
   * `RecommendationScope`. Each response contains the numbers for both lists.
   */
  const createRecommendationList = (scopeCode: number) =>
    createList(async pageNum => {
      const response = await getPCRecommend({ ...query, queryType: scopeCode, pageNum, pageSize })
      Object.assign(recommendationCounts, response.extraInfo)
      return toListPage(response)
    })

  return {
    saleLeads,
    purchaseLeads,
    tickets,
    saleOrders,
    purchaseOrders,
    log,
    carCounts,
    carsOfInterest,
    viewedCarsAction,
    viewedCars,
    recommendationCounts,
    storeRecommendations: createRecommendationList(RecommendationScope.store),
    institutionRecommendations: createRecommendationList(RecommendationScope.institution),
  }
}

/** Creates all tabs of a customer, in the order in which they are shown. */
function createTabs(lists: ReturnType<typeof useCustomerLists>) {
  const { saleLeads, purchaseLeads, carCounts, recommendationCounts } = lists
  const noOrdersText = '抱歉，暂无符合条件的订单'
  return {
    info: { text: '客户信息', subTabs: [] },
    leads: {
      text: '线索',
      subTabs: [
        {
          permission: 'clew:manage:sale',
          getLabel: () => `销售线索(${saleLeads.total})`,
          list: saleLeads,
          component: ComponentClueSales,
        },
        {
          permission: 'clew:manage:purchase',
          getLabel: () => `采购线索(${purchaseLeads.total})`,
          list: purchaseLeads,
          component: ComponentCluePurchase,
        },
      ],
    },
    tickets: {
      text: '工单',
      customerPermission: 'ticket:manage',
      subTabs: [{ list: lists.tickets, component: ComponentCardAssess }],
    },
    orders: {
      text: '订单',
      subTabs: [
        {
          permission: 'order:manage:sale',
          getLabel: () => '销售订单',
          list: lists.saleOrders,
          component: CustomerOrders,
          props: { type: 0 },
          emptyText: noOrdersText,
        },
        {
          permission: 'order:manage:purchase',
          getLabel: () => '采购订单',
          list: lists.purchaseOrders,
          component: CustomerOrders,
          props: { type: 1 },
          emptyText: noOrdersText,
        },
      ],
    },
    opportunities: {
      text: '商机',
      subTabs: [
        {
          getLabel: () => `关注车辆(${carCounts.data?.attentionCount || 0})`,
          list: lists.carsOfInterest,
          component: ComponentBusinessList,
        },
        {
          getLabel: () => `浏览记录(${carCounts.data?.browseContCount || 0})`,
          list: lists.viewedCars,
          component: ComponentBusinessList,
        },
      ],
    },
    recommendations: {
      text: '推荐车辆',
      subTabs: [
        {
          getLabel: () => `本店(${recommendationCounts.storeCount || 0})`,
          list: lists.storeRecommendations,
          component: ComponentRecommendCar,
        },
        {
          getLabel: () => `本集团(${recommendationCounts.groupCount || 0})`,
          list: lists.institutionRecommendations,
          component: ComponentRecommendCar,
        },
      ],
    },
    log: {
      text: '操作日志',
      customerPermission: 'customer:query_log',
      subTabs: [{ list: lists.log, component: ComponentOperationLog }],
    },
  } satisfies Record<string, Tab>
}

/** Manages the tabs below a customer. Each tab loads its lists when the user selects it for the first time. */
export function useCustomerTabs(customerId: string, record: { data?: Customer; keepsPosition: boolean }) {
  const lists = useCustomerLists(customerId)
  const tabs = createTabs(lists)

  /** What the user may do with this customer. Undefined until the customer has loaded. */
  const customerPermissions = shallowRef<string[]>()
  const visibleTabs = computed(() =>
    customerPermissions.value ? Object.values<Tab>(tabs).filter(isVisible) : [],
  )
  const currentTab = shallowRef<Tab>()
  /** The index of the selected list in each tab. The keys are the texts of the tabs. */
  const selectedIndexes = ref<Record<string, number>>({})
  const subTabs = computed(() => (currentTab.value ? getPermittedSubTabs(currentTab.value) : []))
  const currentSubTab = computed(() => {
    const selectedIndex = selectedIndexes.value[currentTab.value?.text ?? ''] ?? 0
    return subTabs.value[selectedIndex] ?? subTabs.value[0]
  })
  /** The lists whose rows are loaded and up to date. They are not loaded again when the user selects them. */
  const loadedLists = new Set<PagedList<object>>()

  /** Whether the user may see a tab. A tab with lists is hidden if the user may see none of the lists. */
  function isVisible(tab: Tab): boolean {
    const { customerPermission } = tab
    if (customerPermission && !customerPermissions.value?.includes(customerPermission)) return false
    const hasNoLists = !tab.subTabs.length
    return hasNoLists || getPermittedSubTabs(tab).length > 0
  }

  /** Loads the rows of a list, unless they are loaded already. */
  function loadRows({ list }: SubTab): void {
    // An empty list of tickets is always loaded again, because the first ticket may have been created meanwhile.
    const isEmptyTicketList = list === lists.tickets && !list.total && !list.loading
    if (loadedLists.has(list) && !isEmptyTicketList) return
    loadedLists.add(list)
    void list.reload()
  }

  /** Shows a tab and loads its lists. */
  function selectTab(tab: Tab): void {
    currentTab.value = tab
    if (tab === tabs.opportunities) loadCarCounts()
    // The button of each list shows its number of rows, so all lists of the tab are loaded. Recommended cars are an
    // exception: the response for one list contains the numbers for both buttons.
    if (tab === tabs.recommendations) loadRows(currentSubTab.value!)
    else subTabs.value.forEach(loadRows)
  }

  /** Loads how many cars of interest and viewed cars there are, unless one of these lists is loaded already. */
  function loadCarCounts(): void {
    const isListLoaded = loadedLists.has(lists.carsOfInterest) || loadedLists.has(lists.viewedCars)
    if (!isListLoaded) void lists.carCounts.reload()
  }

  /** Shows another list of the current tab. */
  function selectSubTab(index: number): void {
    selectedIndexes.value[currentTab.value!.text] = index
    const subTab = currentSubTab.value!
    // Recommended cars are loaded again each time the user selects their list.
    if (currentTab.value === tabs.recommendations) loadedLists.delete(subTab.list)
    loadRows(subTab)
  }

  /** Marks lists that must be loaded again when the user selects them. The lists keep their rows until that time. */
  function markOutdated(isOutdated: (list: PagedList<object>) => boolean): void {
    for (const list of [...loadedLists].filter(isOutdated)) loadedLists.delete(list)
  }

  /** Selects the first tab after the customer has loaded, or the previous tab if the user must keep their position. */
  function selectTabAfterLoading(): void {
    const previousTab = currentTab.value
    const staysSelected = record.keepsPosition && previousTab && visibleTabs.value.includes(previousTab)
    if (!staysSelected) {
      // The tabs with leads and orders begin with their first list again.
      selectedIndexes.value = { ...selectedIndexes.value, [tabs.leads.text]: 0, [tabs.orders.text]: 0 }
      selectTab(visibleTabs.value[0]!)
      return
    }
    // The user may have saved something that changes any of the lists. But if the current list has several pages, it isn't
    // reloaded, because the rows that the user is looking at could disappear.
    const currentList = currentSubTab.value?.list
    const hasSeveralPages = !!currentList && currentList.rows.length > pageSize
    markOutdated(list => list !== currentList || !hasSeveralPages)
    selectTab(previousTab)
  }

  // If the permissions change, the current tab may disappear, or get a list that has not been loaded yet.
  watch(visibleTabs, newTabs => {
    const current = currentTab.value
    if (current) selectTab(newTabs.includes(current) ? current : newTabs[0]!)
  })
  watch(
    () => record.data,
    customer => {
      if (!customer?.perms) return
      customerPermissions.value = customer.perms
      if (record.keepsPosition) requestInBackground(selectTabAfterLoading, { hideErrorToast: true })
      else selectTabAfterLoading()
    },
  )
  useEvent('onRefreshCustomerDetail', () => markOutdated(list => list !== lists.tickets))

  /** Whether the user sees the viewed cars of the customer and may create a sales lead from them. */
  const canCreateLead = computed(
    () =>
      currentSubTab.value?.list === lists.viewedCars &&
      lists.viewedCarsAction.value === 'customer:convert_clue',
  )
  /** Updates the lists after the user has created a sales lead from the viewed cars. */
  function onLeadCreated(): void {
    // The list of sales leads is loaded again when the user selects its tab.
    loadedLists.delete(lists.saleLeads)
    void lists.viewedCars.reload()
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

/** Returns the lists of a tab that the user may see. The result changes if the user gets another role. */
const getPermittedSubTabs = ({ subTabs }: Tab) =>
  subTabs.filter(({ permission }) => !permission || isHaveAuthority(permission))
