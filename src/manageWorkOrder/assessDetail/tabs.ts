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

const allAreas = '1,2,3,4,5,6,7'
export const isInspected = (ticket: Ticket) => ticket.assessDetectionStatus === allAreas

export const followUps = '跟进记录'
export const sameCars = '同款车辆'

/** The records of a work order, in the order of their tabs. */
export function useTicketTabs(id: Id, ticket: () => Ticket) {
  const query = { ticketId: id }

  const { sameModelFilter, load: loadSame } = useSameModelCars(() => {
    const { vin, vehicleId, brandName, seriesName, storeId, provinceId, cityId } = ticket()
    return { vin: vin ?? '', vehicleId: vehicleId ?? '', brandName, seriesName, storeId, provinceId, cityId }
  })

  const tabs: RecordTab[] = [
    {
      text: '车辆检测',
      isSingleItem: true,
      component: InspectionResult,
      // Before the answer there is no row, and nothing says that the car was not inspected.
      getProps: ([row]) => ({ id, carInfo: ticket(), ...row }),
      async load() {
        const answer = isInspected(ticket()) && (await getDetectionResult({ id, type: 'ticket' }))
        return toSinglePage([{ result: (answer && answer.data) || null }])
      },
    },
    createMatchingCustomersTab(() => ticket().brandId),
    { text: followUps, component: ComponentFollowRecord, load: createPageLoader(getFollowList, query) },
    {
      text: '审批记录',
      isLastInSheet: true,
      component: ComponentApprovalDefeat,
      getProps: list => ({ list }),
      load: createPageLoader(getTicketLeadDefeatListByTicket, query),
    },
    {
      text: sameCars,
      component: ComponentSameVehicle,
      getProps: rows => ({
        data: rows,
        carType: sameModelFilter.buttonIndex,
        saleType: sameModelFilter.secondQueryType,
      }),
      load: loadSame,
    },
    { text: '询价记录', component: ComponentCardPrice, load: createPageLoader(getInquiryList, query) },
    { text: '估价记录', component: ComponentValuationLog, load: createPageLoader(getValuationList, query) },
    { text: '操作日志', component: ComponentOperationLog, load: createPageLoader(getLogList, query) },
  ]
  return { tabs, sameModelFilter }
}
