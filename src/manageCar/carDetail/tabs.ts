/*
 * Builds the tabs of a car's detail screen, together with the filter state and the lead conversion
 * that must outlive a single tab. The car comes in as a getter that is called inside the
 * callbacks, so ids, permissions and counts are those of the current car whenever a callback runs.
 * Some loaders request one page at a time with `pageSize`, others send only the car's id and wrap
 * the whole answer as a single page. The caller gets the tabs along with the two filter objects
 * that the loaders and tab properties read.
 */
import { ref } from 'vue'
import { createMatchingCustomersTab } from '@/blocks/car/matchingCustomers'
import { useSameModelCars } from '@/blocks/car/sameModel'
import { findLatestLead } from '@/blocks/form/existingEntries'
import { stayOnScreen, useSave } from '@/blocks/form/save'
import { setIdFrom, pageSize, toListPage } from '@/blocks/list/pagedList'
import { toSinglePage, type RecordTab } from '@/blocks/record/recordTabs'
import {
  getBusinessList,
  getCostListByVehicleId,
  getListVehicleQuotationPricesList,
  getRecordByVehicleId,
  getRemoteDetection,
  getVehicleOperateLog,
  querySalePricing,
} from '@/common/api/module/carManage'
import { turnSalesLead } from '@/common/api/module/clueManage'
import type { CarDetail, CarOpportunity } from '@/common/api/types/carManage'
import type { WithId } from '@/common/api/types/common'
import ComponentOperationLog from '@/components/cards/component-operation-log.vue'
import ComponentSameVehicle from '@/components/cards/component-same-vehicle.vue'
import ComponetCostRecord from '../carCostApply/components/componet-cost-record.vue'
import ComponentCardSalePrice from '../carSalesPricing/components/component-card-sale-price.vue'
import ComponentBusinessOpportunity from './components/component-business-opportunity.vue'
import ComponentDetectionDispatch from './components/component-detection-dispatch.vue'
import ComponentOfferList from './components/component-offer-list.vue'
import ComponentRemoteDetection from './components/component-remote-detection.vue'
import { toOpportunityQuery, type OpportunityChoice } from './opportunities'

/** Creates the tabs below a car. Each one shows a list of records that belong to the car. */
export function useCarTabs(car: () => CarDetail) {
  const { sameModelFilter, load: loadSameModelCars } = useSameModelCars(() => {
    const { id: vehicleId, brandName, seriesName, storeId, provinceId, cityId } = car()
    return { vehicleId, brandName, seriesName, storeId, provinceId, cityId }
  })
  // Kept outside the tab and returned to the caller, so that the filter controls and
  // `loadOpportunities` work on the same choice.
  const opportunityChoice = ref<OpportunityChoice>({
    time: '最近7天',
    sort: '按时间浏览(由近到远)',
    level: '全部',
  })
  /**
   * Converts an opportunity to a sales lead. This save must not be created in the tab, because the tab forgets its
   * state when the user selects another tab. Otherwise the lead could be created twice if a response was lost.
   */
  const leadConversion = useSave({
    confirm: '是否确认转为线索？',
    // `id` is the customer's id here, not the car's: `createLead` passes the `userId` of the
    // opportunity. The car's id is read when the request is sent.
    send: ({ id: customerId }: WithId) => turnSalesLead({ customerId, vehicleId: car().id, type: 1 }),
    findExisting: ({ id }) => findLatestLead(id),
    success: '转化成功',
    leave: stayOnScreen,
  })
  // Marks the given row as converted only if `run` gives a truthy result. The row is changed in
  // place, so the list isn't requested again for this.
  async function createLead(customer: CarOpportunity) {
    if (await leadConversion.run({ id: customer.userId })) customer.isConvertClue = 1
  }

  /** Loads one page of customers who have looked at the car. The filter is the one that the user has chosen. */
  function loadOpportunities(pageNum: number) {
    // The choice is converted on every load, so the dates follow the current day. On 31 March,
    // 最近7天 means [6, 0] and asks for 25 to 31 March.
    const query = { ...toOpportunityQuery(opportunityChoice.value), vehicleId: car().id, pageNum, pageSize }
    return getBusinessList(query).then(toListPage).then(setIdFrom('userId'))
  }

  const tabs: RecordTab[] = [
    createMatchingCustomersTab(() => car().brandId),
    {
      text: '报价单',
      // `Number` also accepts a count that arrives as text. A missing count becomes NaN, which
      // isn't greater than zero, so the tab stays hidden.
      when: () => Number(car().vehicleQuotationCount) > 0,
      component: ComponentOfferList,
      getProps: (data, dataCount) => ({ data, dataCount }),
      load: pageNum =>
        getListVehicleQuotationPricesList({ vehicleId: car().id, pageNum, pageSize }).then(toListPage),
    },
    {
      text: '商机',
      // Without a `perms` list the result is undefined, which hides the tab just like a missing
      // permission.
      when: () => car().perms?.includes('vehicle:query_opportunity'),
      component: ComponentBusinessOpportunity,
      // `createLead` is handed down as a property, which keeps the state of the conversion in this
      // function while the component only triggers it.
      getProps: data => ({ data, carid: car().id, createLead }),
      load: loadOpportunities,
    },
    {
      text: '同款车辆',
      loadMode: 'once',
      component: ComponentSameVehicle,
      // Reads the filter object that is also returned to the caller, so the component gets the car
      // type and sale type that are selected there.
      getProps: rows => ({
        data: rows,
        carType: sameModelFilter.buttonIndex,
        saleType: sameModelFilter.secondQueryType,
      }),
      load: loadSameModelCars,
    },
    {
      text: '检测派单',
      when: () => car().perms?.includes('vehicle:query_detection_order'),
      loadMode: 'always',
      component: ComponentDetectionDispatch,
      // The request has no page number, so the answer is treated as the complete list.
      load: () => getRecordByVehicleId({ id: car().id }).then(({ data }) => toSinglePage(data)),
    },
    {
      text: '销售定价记录',
      loadMode: 'always',
      component: ComponentCardSalePrice,
      load: () => querySalePricing({ id: car().id }).then(({ data }) => toSinglePage(data)),
    },
    {
      text: '费用申请记录',
      loadMode: 'always',
      component: ComponetCostRecord,
      load: () => getCostListByVehicleId({ id: car().id }).then(({ data }) => toSinglePage(data)),
    },
    {
      text: '远程检测记录',
      loadMode: 'once',
      when: () => car().perms?.includes('vehicle:remote_detection:view'),
      component: ComponentRemoteDetection,
      // Converts the answer here instead of with `toListPage`. An answer without data becomes an
      // empty page with a total of 0.
      load: pageNum =>
        getRemoteDetection({ vehicleId: car().id, pageNum, pageSize }).then(({ data }) => ({
          rows: data?.list ?? [],
          total: data?.total ?? 0,
        })),
    },
    {
      text: '操作日志',
      component: ComponentOperationLog,
      load: pageNum => getVehicleOperateLog({ vehicleId: car().id, pageNum, pageSize }).then(toListPage),
    },
  ]
  return { tabs, sameModelFilter, opportunityChoice }
}
