import { reactive } from 'vue'
import { pageSize, rowsOf } from '@/blocks/pagedList'
import type { RecordTab } from '@/blocks/recordTabs'
import { getSameParagraphVehicle, getVehicleOperateLog } from '@/common/api/module/carManage'
import { getMatchCustomerList } from '@/common/api/module/clueManage'
import type { CarDetail } from '@/common/api/types/carManage'
import ComponentCardCustomer from '@/components/cards/component-card-customer.vue'
import ComponentOperationLog from '@/components/cards/component-operation-log.vue'
import ComponentSameVehicle from '@/components/cards/component-same-vehicle.vue'
import { useUserInfoStore } from '@/store'

/** The records of a car, in the order of their tabs. */
export function useCarTabs(car: () => CarDetail) {
  const user = useUserInfoStore()

  /** Cars of the same model: in the whole group (1) or the car's store (2), on sale (1) or sold (2). */
  const same = reactive({ buttonIndex: 1, secondQueryType: 1, inStockCount: 0, soldCount: 0 })

  const tabs: RecordTab[] = [
    {
      text: '匹配客户',
      title: '匹配客户列表',
      component: ComponentCardCustomer,
      load: pageNum =>
        getMatchCustomerList({
          brandId: car().brandId,
          storeId: user.userInfo.storeId,
          pageNum,
          pageSize,
        }).then(rowsOf),
    },
    {
      text: '同款车辆',
      loads: 'once',
      component: ComponentSameVehicle,
      inputs: rows => ({ data: rows, carType: same.buttonIndex, saleType: same.secondQueryType }),
      async load(pageNum) {
        const { buttonIndex, secondQueryType } = same
        const { brandName, seriesName, storeId, provinceId, cityId } = car()
        const { data, total } = await getSameParagraphVehicle({
          vehicleId: car().id,
          brandName,
          seriesName,
          storeId,
          provinceId,
          cityId,
          firstQueryType: buttonIndex + 1,
          secondQueryType,
          pageNum,
          pageSize,
        })
        if (buttonIndex === same.buttonIndex) {
          same.inStockCount = data?.inStockCount ?? 0
          same.soldCount = data?.soldCount ?? 0
        }
        return { rows: data?.pageList ?? [], total: total ?? 0 }
      },
    },
    {
      text: '操作日志',
      component: ComponentOperationLog,
      load: pageNum => getVehicleOperateLog({ vehicleId: car().id, pageNum, pageSize }).then(rowsOf),
    },
  ]
  return { tabs, same }
}
