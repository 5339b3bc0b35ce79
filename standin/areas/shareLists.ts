import { CarsShareType } from '@/common/api/types/carManage'
import { on, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { cars } from '../records/cars'
import { getCar, toCarRow } from '../records/carViews'
import { createShare, ShareType } from '../records/shares'
import { templates } from './posters'
import { getSharedStock } from './sharedStock'
import { photoTemplates } from './sharing'

const service = 'erp-manage-vehicle/share'

/**
 * Creates the share for several cars. The image of the first car becomes the image of the share. `businessType` is one
 * of the codes in `ShareType`.
 */
const shareCars = (call: ApiCall, businessType: number, rows: { id: number; firstImage?: string }[]) =>
  createShare(call, {
    businessType,
    businessId: rows.map(({ id }) => id).join(),
    title: `为您精选${rows.length}台好车`,
    picUrl: rows[0]?.firstImage ?? '',
  })

on.get(`${service}/getMoreVehicleShareInfo`, call => {
  const { world, params } = call
  const rows = String(params.vehicleIds)
    .split(',')
    .map(id => toCarRow(world, getCar(call, id)))
  if (Number(params.type) === CarsShareType.topic) {
    return { ...shareCars(call, ShareType.topic, rows), templateList: world.get(templates) }
  }
  return { ...shareCars(call, ShareType.severalCars, rows), templateList: world.get(photoTemplates) }
})

// Sharing all cars that match the current filter of a list

on.post(`${service}/getVehicleListShareInfo`, call => {
  const rows = call.world.get(cars).map(car => toCarRow(call.world, car))
  return shareCars(call, ShareType.carList, filterRows(rows, call))
})
on.post(`${service}/getVehicleListCommonShareInfo`, call =>
  shareCars(call, ShareType.carList, getSharedStock(call)),
)
