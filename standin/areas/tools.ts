import { Envelope, envelope, findRoute, on, type ApiCall } from '../api'
import { cars } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { customers } from '../records/customers'

/**
 * The lists in which the search counts its results. It calls their endpoints, so that each list then shows as many
 * results.
 */
const searchedLists = [
  [1, '采购线索', 'erp-manage-opportunity/v1/purchaseLeads/app/pageList'],
  [2, '评估工单', 'erp-manage-ticket/v1/tickets/app/pageList'],
  [3, '车辆', 'erp-manage-vehicle/vehicle/app/getPage'],
  [4, '销售线索', 'erp-manage-opportunity/v1/saleLeads/app/pageList'],
  [5, '客户', 'erp-manage-customer/customerInfo/getPage'],
] as const

async function countResults(path: string, call: ApiCall): Promise<number> {
  const response = await findRoute('POST', path)?.answer({ ...call, params: { ...call.params } })
  return response instanceof Envelope ? Number(response.fields.total) : 0
}

on.get('erp-manage-bi/v1/bi/countHomeSearch', call =>
  Promise.all(
    searchedLists.map(async ([type, area, path]) => ({
      type,
      title: `在${area}中搜索`,
      tip: `包含“${call.params.keywords}”的${area}`,
      count: await countResults(path, call),
    })),
  ),
)

on.get('erp-manage-vehicle/vehicle/getNamesByKeywords', ({ world, params }) => {
  const keywords = String(params.keywords ?? '')
  const names = [
    ...world.get(customers).map(({ name }) => name),
    ...world.get(cars).map(car => toCarRow(world, car).name),
  ]
  const found = [...new Set(names)].filter(name => name?.includes(keywords))
  return envelope({ data: found.slice(0, 10), extraInfo: [keywords] })
})
