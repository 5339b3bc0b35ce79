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

/** One of the lists of a tab. If a tab has several lists, the user selects one by a button above the rows. */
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
  /** The permission that the user needs for this customer to see the tab. */
  customerPermission?: string
  subTabs: SubTab[]
}

/** Creates a list that doesn't load before its tab is selected. */
const createList = (load: (pageNum: number) => Promise<ListPage<object>>) =>
  usePagedList<object>({ load, autoLoad: false, reloadsOnPullDown: false }) as PagedList<object>

/** Creates the lists of all tabs, and the numbers in the labels of some lists. */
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
  /** What the user may do with the viewed cars: "customer:convert_clue" if they may create a sales lead from them. */
  const viewedCarsAction = ref<unknown>()
  const viewedCars = createList(async pageNum => {
    const response = await getPCBrowsePage({ ...query, pageNum, pageSize })
    viewedCarsAction.value = response.extraInfo
    return toListPage(response)
  })

  const recommendationCounts = reactive({ storeCount: 0, groupCount: 0 })
  const createRecommendationList = (queryType: number) =>
    createList(async pageNum => {
      const response = await getPCRecommend({ ...query, queryType, pageNum, pageSize })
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

/** Describes all tabs, in the order in which they are shown. */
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

/** The tabs below a customer. Each tab loads its lists when the user selects it for the first time. */
export function useCustomerTabs(customerId: string, record: { data?: Customer; keepsPosition: boolean }) {
  const lists = useCustomerLists(customerId)
  const tabs = createTabs(lists)

  /** What the user may do with this customer. Undefined until the customer has loaded. */
  const customerPermissions = shallowRef<string[]>()
  const visibleTabs = computed(() =>
    customerPermissions.value ? Object.values<Tab>(tabs).filter(isVisible) : [],
  )
  const currentTab = shallowRef<Tab>()
  /** The position of the selected list in each tab, by the text of the tab. */
  const selectedIndexes = ref<Record<string, number>>({})
  const subTabs = computed(() => (currentTab.value ? getPermittedSubTabs(currentTab.value) : []))
  const currentSubTab = computed(() => {
    const selectedIndex = selectedIndexes.value[currentTab.value?.text ?? ''] ?? 0
    return subTabs.value[selectedIndex] ?? subTabs.value[0]
  })
  /** The lists that are not loaded again when the user selects them. */
  const loadedLists = new Set<PagedList<object>>()

  function isVisible(tab: Tab): boolean {
    const { customerPermission } = tab
    if (customerPermission && !customerPermissions.value?.includes(customerPermission)) return false
    return !tab.subTabs.length || getPermittedSubTabs(tab).length > 0
  }

  function loadRows({ list }: SubTab): void {
    // An empty list of tickets is always loaded again, because the first ticket may have been created since.
    const isWithoutTickets = list === lists.tickets && !list.total && !list.loading
    if (loadedLists.has(list) && !isWithoutTickets) return
    loadedLists.add(list)
    void list.reload()
  }

  function selectTab(tab: Tab): void {
    currentTab.value = tab
    if (tab === tabs.opportunities) {
      const hasCounts = loadedLists.has(lists.carsOfInterest) || loadedLists.has(lists.viewedCars)
      if (!hasCounts) void lists.carCounts.reload()
    }
    // The labels contain the number of rows, so all lists must be loaded. But each list of recommended cars returns
    // both numbers.
    if (tab === tabs.recommendations) loadRows(currentSubTab.value!)
    else subTabs.value.forEach(loadRows)
  }

  function selectSubTab(index: number): void {
    selectedIndexes.value[currentTab.value!.text] = index
    const subTab = currentSubTab.value!
    // Recommended cars are loaded again each time.
    if (currentTab.value === tabs.recommendations) loadedLists.delete(subTab.list)
    loadRows(subTab)
  }

  /** Lets lists load again when the user selects them the next time. Until then they keep their rows. */
  function markOutdated(isOutdated: (list: PagedList<object>) => boolean): void {
    for (const list of [...loadedLists].filter(isOutdated)) loadedLists.delete(list)
  }

  /**
   * Selects a tab after the customer has loaded: the same one if the user stays where they are, otherwise the first.
   */
  function updateCurrentTab(): void {
    const current = currentTab.value
    const staysSelected = record.keepsPosition && current && visibleTabs.value.includes(current)
    if (!staysSelected) {
      selectedIndexes.value = { ...selectedIndexes.value, [tabs.leads.text]: 0, [tabs.orders.text]: 0 }
      selectTab(visibleTabs.value[0]!)
      return
    }
    // Something was saved since, which may change any list. But a reload would remove the further pages of the
    // current list, and with them the rows that the user is looking at.
    markOutdated(list => list !== currentSubTab.value?.list || list.rows.length <= pageSize)
    selectTab(current)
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
      if (record.keepsPosition) requestInBackground(updateCurrentTab, { hideErrorToast: true })
      else updateCurrentTab()
    },
  )
  useEvent('onRefreshCustomerDetail', () => markOutdated(list => list !== lists.tickets))

  /** Whether the user sees the viewed cars of the customer and may create a sales lead from them. */
  const canCreateLead = computed(
    () =>
      currentSubTab.value?.list === lists.viewedCars &&
      lists.viewedCarsAction.value === 'customer:convert_clue',
  )
  function onLeadCreated(): void {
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

/** Returns the lists that the user may see. They change while the screen is open if the user gets another role. */
const getPermittedSubTabs = ({ subTabs }: Tab) =>
  subTabs.filter(({ permission }) => !permission || isHaveAuthority(permission))
