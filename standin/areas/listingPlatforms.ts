import type { ChosenPlatform, ThirdSyncDetail, ThirdSyncForm } from '@/common/api/types/carManage'
import { on, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { cars, type Car } from '../records/cars'
import { carDetail, getCar, toCarRow } from '../records/carViews'
import { addListType, createChoices, createFilterField } from '../records/listViews'
import { getNickname, now } from '../records/log'
import { filterPerms } from '../records/institution'
import { defineRecords, type World } from '../world'

const service = 'erp-manage-vehicle/vehiclePublishPlatform'

const platforms = [
  { id: 1, name: '汽车之家', users: ['王晓东', '陈立'] },
  { id: 2, name: '同城二手车', users: ['李婷'] },
  { id: 3, name: '本地车源网', users: [] },
  { id: 4, name: '好车直卖', users: [], closed: '平台账号已过期，请联系管理员' },
]

interface Listing {
  /** Ids of the platforms on which the car is published. */
  on: Set<number>
  info?: ThirdSyncDetail['qczjPublishInfo']
}
const listings = defineRecords(() => new Map<number, Listing>())
function getListing(world: World, { id }: Car): Listing {
  const all = world.get(listings)
  if (!all.has(id)) all.set(id, { on: new Set() })
  return all.get(id)!
}

const getRows = (world: World) =>
  world
    .get(cars)
    .filter(car => car.stockStatus === 1 && !car.scrapStatus)
    .map(car => toCarRow(world, car))

addListType('syncthird', {
  module: 'syncthird',
  typeName: '第三方同步',
  rows: getRows,
  filters: [
    createFilterField('saleStatus', '销售状态', 'radio', createChoices('未售 已售 已预订', 1)),
    createFilterField('regionStore', '大区门店', 'region_store_select'),
    createFilterField('brandModel', '品牌车型', 'brand_model_select'),
    createFilterField('vin', 'VIN码', 'input'),
  ],
  columns: { enterStockDate: '入库日期', purchaseTypeName: '收购类型' },
  sorts: { createTime: '创建时间', storageAge: '库龄', suggestedSellingPrice: '零售价' },
  views: { 全部: {} },
  firstId: 700,
})

on.post(`${service}/getAppSelectPage`, call => applyQuery(getRows(call.world), call))

on.get(`${service}/getAppDetails/{id}`, call => {
  const car = getCar(call, call.params.id)
  const { on, info } = getListing(call.world, car)
  const detail = carDetail(call, car)
  const isOpen = platforms.some(({ id, closed }) => !closed && !on.has(id))
  const actions = [isOpen && 'syncthirdmanage:put_on', on.size && 'syncthirdmanage:put_off']
  return {
    ...detail,
    images: detail.images.map(it => it.coveredImgUrl || it.imgUrl),
    qczjPublishInfo: info ?? null,
    perms: filterPerms(
      call.world,
      call.userId,
      actions.filter(it => typeof it === 'string'),
    ),
  }
})

on.get(`${service}/getPublishPlatform/{id}`, call => {
  const listing = getListing(call.world, getCar(call, call.params.id))
  return platforms.map(({ id, name, users, closed }) => ({
    publishPlatformInfoID: id,
    platformName: name,
    target: id,
    isPublish: Number(!closed && !listing.on.has(id)),
    isOffPublish: Number(listing.on.has(id)),
    isUnPublishMessage: closed ?? (listing.on.has(id) ? '车辆已在该平台上架' : ''),
    platformUserModelList: users.map((userName, index) => ({ userID: id * 10 + index, userName })),
  }))
})

function changePlatforms(call: ApiCall, isPublished: boolean): Listing {
  const { vehicleId, publishPlatFormList } = call.params as { vehicleId: number } & {
    publishPlatFormList: ChosenPlatform[]
  }
  const car = getCar(call, vehicleId)
  const listing = getListing(call.world, car)
  const ids = publishPlatFormList.map(it => Number(it.publishPlatformInfoID))
  if (ids.some(id => listing.on.has(id) === isPublished)) {
    throw new ApiError('A0400', isPublished ? '车辆已在该平台上架' : '车辆未在该平台上架')
  }
  for (const id of ids) {
    if (isPublished) listing.on.add(id)
    else listing.on.delete(id)
  }
  // The details of the car show whether it is published on the first platform.
  Object.assign(car, { athmPublishStatus: Number(listing.on.has(1)) })
  return listing
}

on.post(`${service}/putOn`, call => {
  const { carDescription, qczjPublishParam } = call.params as ThirdSyncForm
  const listing = changePlatforms(call, true)
  if (!listing.on.has(1)) return
  listing.info = {
    qczjPublishAttach: qczjPublishParam,
    carDescription,
    publishDate: now(),
    publishStatusName: '已上架',
    publishUser: getNickname(call),
  }
})
on.post(`${service}/putOff`, call => {
  const { on, info } = changePlatforms(call, false)
  if (info && !on.has(1)) Object.assign(info, { publishStatusName: '已下架', offShelfDate: now() })
})
