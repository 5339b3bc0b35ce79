/*
 * Answers the requests of the home page: the banners, the current figures with to-dos and new
 * cars, and an announcement. The figures are computed from the world for each request. The
 * announcement depends on `seenNotices`: a user gets it until their id is in that set, which
 * happens when the app reports an event or when other code adds the id.
 */
import { on } from '../api'
import { filterRows } from '../listQuery'
import { cars, CarSaleStatus } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { getDefaultView } from '../records/listViews'
import { defineRecords } from '../world'
import { getOpportunities } from './shareRecords'
import { getOpenToDos } from './toDos'

// The page paths are encoded because they are the value of the parameter `p`: each "/" becomes
// "%2F".
on.get('erp-system/v1/homepage/data', () => ({
  bannerList: [
    `/standin/picture/车况查询充值优惠.png?p=wb`,
    `/standin/picture/本周营销模板.png?p=${encodeURIComponent('pages/marketTemplate/marketTemplate')}`,
    `/standin/picture/全部营销模板.png?p=${encodeURIComponent('pages/marketTemplate/marketTemplateList')}`,
  ],
}))

on.get('erp-system/v1/homepage/data/realtime', call => {
  const { world, userId, params } = call
  // The default view narrows down the cars below, and its id is also returned, so that the client
  // can refer to the same list.
  const listId = getDefaultView(world, 'stock_manage').listId
  const { storeId, regionId } = params
  const allCars = world.get(cars).map(car => toCarRow(world, car))
  const carsInStock = filterRows(allCars, { world, userId, params: { storeId, regionId, listId } })
  const todoList = getOpenToDos(call).flatMap(({ type, tasks }) =>
    tasks.map(({ title, date }) => ({ type, title, date })),
  )
  return {
    newBusinessCount: getOpportunities(call).length,
    todoCount: todoList.length,
    todoList: todoList.slice(0, 10),
    newCarList: carsInStock
      .filter(car => car.saleStatus === CarSaleStatus.unsold)
      .toSorted((a, b) => b.createTime.localeCompare(a.createTime))
      .slice(0, 8)
      .map(car => ({ ...car, price: car.suggestedSellingPrice })),
    listId,
    zaiKuListId: listId,
  }
})

const notice = {
  id: 1,
  type: 1,
  content: '周末看车活动的模板已上线，到店客户可获赠一次车况检测。点击查看营销模板。',
  goLink: '/pages/marketTemplate/marketTemplate',
}
/** The ids of users who have seen the announcement. Each user sees it only once. */
export const seenNotices = defineRecords(() => new Set<number>())
// Reading the announcement doesn't mark it as seen. Only the request below does that, so repeated
// calls before it return the same announcement.
on.post('erp-system/v1/notice', ({ world, userId }) => (world.get(seenNotices).has(userId) ? null : notice))
on.post('erp-system/v1/eventTrace/add', ({ world, userId }) => {
  world.get(seenNotices).add(userId)
})
