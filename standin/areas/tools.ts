import { SearchResultType } from '@/common/api/types/biManage'
import { Envelope, envelope, findRoute, on, type ApiCall } from '../api'
import { cars } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { customers } from '../records/customers'

/**
 * The lists in which the search on home counts its results. The search calls the endpoints of these lists, so the
 * numbers always fit the lists.
 */
const searchedLists = [
  {
    type: SearchResultType.purchaseLeads,
    name: '采购线索',
    path: 'erp-manage-opportunity/v1/purchaseLeads/app/pageList',
  },
  { type: SearchResultType.tickets, name: '评估工单', path: 'erp-manage-ticket/v1/tickets/app/pageList' },
  { type: SearchResultType.cars, name: '车辆', path: 'erp-manage-vehicle/vehicle/app/getPage' },
  {
    type: SearchResultType.saleLeads,
    name: '销售线索',
    path: 'erp-manage-opportunity/v1/saleLeads/app/pageList',
  },
  { type: SearchResultType.customers, name: '客户', path: 'erp-manage-customer/customerInfo/getPage' },
]

/** Returns how many rows a list contains for the keywords of the search. */
async function countResults(path: string, call: ApiCall): Promise<number> {
  const endpoint = findRoute('POST', path)
  const response = await endpoint?.handle({ ...call, params: { ...call.params } })
  return response instanceof Envelope ? Number(response.fields.total) : 0
}

on.get('erp-manage-bi/v1/bi/countHomeSearch', call =>
  Promise.all(
    searchedLists.map(async ({ type, name, path }) => ({
      type,
      title: `在${name}中搜索`,
      tip: `包含“${call.params.keywords}”的${name}`,
      count: await countResults(path, call),
    })),
  ),
)

/** Returns suggestions for the search: up to ten names of customers and cars that contain the keywords. */
on.get('erp-manage-vehicle/vehicle/getNamesByKeywords', ({ world, params }) => {
  const keywords = String(params.keywords ?? '')
  const names = new Set([
    ...world.get(customers).map(({ name }) => name),
    ...world.get(cars).map(car => toCarRow(world, car).name),
  ])
  const matchingNames = [...names].filter(name => name?.includes(keywords))
  return envelope({ data: matchingNames.slice(0, 10), extraInfo: [keywords] })
})
