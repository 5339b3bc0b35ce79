import { on, type Call } from '../api'
import { filtered } from '../listQuery'
import { cars } from '../records/cars'
import { carOf, carRow } from '../records/carViews'
import { shareInfo } from '../records/shares'
import { templates } from './posters'
import { sharedStock } from './sharedStock'
import { frames } from './sharing'

const service = 'erp-manage-vehicle/share'

const shareOf = (call: Call, businessType: number, rows: { id: number; firstImage?: string }[]) =>
  shareInfo(call, {
    businessType,
    businessId: rows.map(({ id }) => id).join(),
    title: `为您精选${rows.length}台好车`,
    picUrl: rows[0]?.firstImage ?? '',
  })

on.get(`${service}/getMoreVehicleShareInfo`, call => {
  const { world, params } = call
  const rows = String(params.vehicleIds)
    .split(',')
    .map(id => carRow(world, carOf(call, id)))
  const [businessType, templateList] =
    Number(params.type) === 2 ? [5, world.of(templates)] : [4, world.of(frames)]
  return { ...shareOf(call, businessType, rows), templateList }
})

// A list with its filter

on.post(`${service}/getVehicleListShareInfo`, call => {
  const rows = call.world.of(cars).map(car => carRow(call.world, car))
  return shareOf(call, 12, filtered(rows, call))
})
on.post(`${service}/getVehicleListCommonShareInfo`, call => shareOf(call, 12, sharedStock(call)))
