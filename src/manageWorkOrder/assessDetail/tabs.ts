import { createMatchingCustomersTab } from '@/blocks/car/matchingCustomers'
import { useSameModelCars } from '@/blocks/car/sameModel'
import { createPageLoader } from '@/blocks/list/pagedList'
import { toSinglePage, type RecordTab } from '@/blocks/record/recordTabs'
import { getTicketLeadDefeatListByTicket } from '@/common/api/module/approvalManage'
import { getDetectionResult } from '@/common/api/module/carDetectionManage'
import { getFollowList, getInquiryList, getLogList, getValuationList } from '@/common/api/module/ticketManage'
import type { Id } from '@/common/api/types/common'
import type { Ticket } from '@/common/api/types/ticketManage'
import ComponentApprovalDefeat from '@/components/cards/component-approval-defeat.vue'
import ComponentFollowRecord from '@/components/cards/component-follow-record.vue'
import ComponentOperationLog from '@/components/cards/component-operation-log.vue'
import ComponentSameVehicle from '@/components/cards/component-same-vehicle.vue'
import InspectionResult from '@/components/inspection/InspectionResult.vue'
import ComponentCardPrice from './components/component-card-price.vue'
import ComponentValuationLog from './components/component-valuation-log.vue'

/** The ids of all areas of a car that must be inspected, in the format of the server. */
const allAreas = '1,2,3,4,5,6,7'
/** Whether the inspection of the car is complete. */
export const isInspected = (ticket: Ticket) => ticket.assessDetectionStatus === allAreas

export const followUpTabText = '跟进记录'
export const sameModelTabText = '同款车辆'

/** Creates the tabs below a ticket. */
export function useTicketTabs(id: Id, getTicket: () => Ticket) {
  const ticketQuery = { ticketId: id }

  const { sameModelFilter, load: loadSameModelCars } = useSameModelCars(() => {
    const { vin, vehicleId, brandName, seriesName, storeId, provinceId, cityId } = getTicket()
    return { vin: vin ?? '', vehicleId: vehicleId ?? '', brandName, seriesName, storeId, provinceId, cityId }
  })

  const tabs: RecordTab[] = [
    {
      text: '车辆检测',
      isSingleItem: true,
      component: InspectionResult,
      // If the car wasn't inspected, `result` is null, and the tab informs the user. While the inspection is loading,
      // `result` is undefined, and the tab stays empty.
      getProps: ([inspection]) => ({ id, carInfo: getTicket(), ...inspection }),
      /** Loads the result of the inspection. It is null if the inspection isn't complete. */
      async load() {
        if (!isInspected(getTicket())) return toSinglePage([{ result: null }])
        const { data } = await getDetectionResult({ id, type: 'ticket' })
        return toSinglePage([{ result: data || null }])
      },
    },
    createMatchingCustomersTab(() => getTicket().brandId),
    {
      text: followUpTabText,
      component: ComponentFollowRecord,
      load: createPageLoader(getFollowList, ticketQuery),
    },
    {
      text: '审批记录',
      isLastInSheet: true,
      component: ComponentApprovalDefeat,
      getProps: list => ({ list }),
      load: createPageLoader(getTicketLeadDefeatListByTicket, ticketQuery),
    },
    {
      text: sameModelTabText,
      component: ComponentSameVehicle,
      getProps: rows => ({
        data: rows,
        carType: sameModelFilter.buttonIndex,
        saleType: sameModelFilter.secondQueryType,
      }),
      load: loadSameModelCars,
    },
    { text: '询价记录', component: ComponentCardPrice, load: createPageLoader(getInquiryList, ticketQuery) },
    {
      text: '估价记录',
      component: ComponentValuationLog,
      load: createPageLoader(getValuationList, ticketQuery),
    },
    { text: '操作日志', component: ComponentOperationLog, load: createPageLoader(getLogList, ticketQuery) },
  ]
  return { tabs, sameModelFilter }
}
