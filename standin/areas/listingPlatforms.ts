/*
 * Simulates publishing stock cars on external platforms. The list endpoint and the list type share
 * the same rows: cars in stock that are not scrapped. The other endpoints look up one car and its
 * `Listing`, which is kept apart from the car record under the car's id. Publishing and taking
 * down both go through `changePlatforms`, which checks the request and updates the set of platform
 * ids; the endpoints then update the details entered for the first platform.
 */
import type { ChosenPlatform, ThirdSyncDetail, ThirdSyncForm } from '@/common/api/types/carManage'
import { on, ApiError, type ApiCall } from '../api'
import { applyQuery } from '../listQuery'
import { cars, StockStatus, type Car } from '../records/cars'
import { toCarDetail, getCar, toCarRow } from '../records/carViews'
import { addListType, createChoices, createFilterField } from '../records/listViews'
import { getNickname, now } from '../records/log'
import { filterPerms } from '../records/institution'
import { defineRecords, type World } from '../world'

const service = 'erp-manage-vehicle/vehiclePublishPlatform'

/** The app has a form with additional fields for this platform only. */
const firstPlatformId = 1
/**
 * `closed` is both a flag and the text shown to the user: a platform that has it is not offered
 * for publishing.
 */
const platforms = [
  { id: firstPlatformId, name: '汽车之家', users: ['王晓东', '陈立'] },
  { id: 2, name: '同城二手车', users: ['李婷'] },
  { id: 3, name: '本地车源网', users: [] },
  { id: 4, name: '好车直卖', users: [], closed: '平台账号已过期，请联系管理员' },
]

interface Listing {
  /** Ids of the platforms on which the car is published. */
  platformIds: Set<number>
  /** What the user has entered for the first platform. */
  info?: ThirdSyncDetail['qczjPublishInfo']
}
/** The external platforms on which cars are published, by the id of the car. */
const listings = defineRecords(() => new Map<number, Listing>())
/** Returns on which external platforms a car is published. */
function getListing(world: World, { id }: Car): Listing {
  // A listing is created the first time a car is looked up, even by a request that only reads.
  // Callers get the stored object itself, so changes to its set or `info` last without another
  // `set`.
  const existing = world.get(listings).get(id)
  if (existing) return existing
  const listing: Listing = { platformIds: new Set() }
  world.get(listings).set(id, listing)
  return listing
}

/** Returns the stock cars that can be published on external platforms. */
const getRows = (world: World) =>
  world
    .get(cars)
    .filter(car => car.stockStatus === StockStatus.inStock && !car.scrapStatus)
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
  const { platformIds, info } = getListing(call.world, car)
  const detail = toCarDetail(call, car)
  // Closed platforms don't count here. A car on platforms 1, 2 and 3 can't be published further,
  // because 4 is closed, so only `put_off` remains.
  const canPublish = platforms.some(({ id, closed }) => !closed && !platformIds.has(id))
  const perms: string[] = []
  if (canPublish) perms.push('syncthirdmanage:put_on')
  if (platformIds.size) perms.push('syncthirdmanage:put_off')
  return {
    ...detail,
    images: detail.images.map(it => it.coveredImgUrl || it.imgUrl),
    qczjPublishInfo: info ?? null,
    perms: filterPerms(call.world, call.userId, perms),
  }
})

on.get(`${service}/getPublishPlatform/{id}`, call => {
  const { platformIds } = getListing(call.world, getCar(call, call.params.id))
  // User ids are built from the platform id and the position: platform 1 has users 10 and 11,
  // platform 2 has user 20. They stay unique while a platform has at most ten users. The message
  // of a closed platform takes precedence over the one for a published car.
  return platforms.map(({ id, name, users, closed }) => {
    const isPublished = platformIds.has(id)
    return {
      publishPlatformInfoID: id,
      platformName: name,
      target: id,
      isPublish: Number(!closed && !isPublished),
      isOffPublish: Number(isPublished),
      isUnPublishMessage: closed ?? (isPublished ? '车辆已在该平台上架' : ''),
      platformUserModelList: users.map((userName, index) => ({ userID: id * 10 + index, userName })),
    }
  })
})

interface PlatformSelection {
  vehicleId: number
  publishPlatFormList: ChosenPlatform[]
}

/** Publishes a car on the selected platforms, or takes it down from them. */
function changePlatforms(call: ApiCall, action: 'publish' | 'takeDown'): Listing {
  const { vehicleId, publishPlatFormList } = call.params as PlatformSelection
  const car = getCar(call, vehicleId)
  const listing = getListing(call.world, car)
  const { platformIds } = listing
  // The set compares strictly, so an id sent as "1" would not match the stored 1 without this
  // conversion.
  const selectedIds = publishPlatFormList.map(it => Number(it.publishPlatformInfoID))
  if (action === 'publish') {
    // The whole selection is checked before the first id is added, so a rejected request changes
    // nothing.
    if (selectedIds.some(id => platformIds.has(id))) throw new ApiError('A0400', '车辆已在该平台上架')
    selectedIds.forEach(id => platformIds.add(id))
  } else {
    if (selectedIds.some(id => !platformIds.has(id))) throw new ApiError('A0400', '车辆未在该平台上架')
    selectedIds.forEach(id => platformIds.delete(id))
  }
  // The screen of the car shows whether the car is published on the first platform.
  Object.assign(car, { athmPublishStatus: Number(platformIds.has(firstPlatformId)) })
  return listing
}

on.post(`${service}/putOn`, call => {
  const { carDescription, qczjPublishParam } = call.params as ThirdSyncForm
  // This has to come first: it throws for a rejected request before `info` is touched, and the
  // next check needs the updated set.
  const listing = changePlatforms(call, 'publish')
  if (!listing.platformIds.has(firstPlatformId)) return
  listing.info = {
    qczjPublishAttach: qczjPublishParam,
    carDescription,
    publishDate: now(),
    publishStatusName: '已上架',
    publishUser: getNickname(call),
  }
})
on.post(`${service}/putOff`, call => {
  const { platformIds, info } = changePlatforms(call, 'takeDown')
  if (info && !platformIds.has(firstPlatformId)) {
    // Changes the stored `info` in place, so the description, publisher and publishing date remain
    // visible after the car is taken down. Publishing on the first platform again replaces the
    // whole object, which also removes `offShelfDate`.
    Object.assign(info, { publishStatusName: '已下架', offShelfDate: now() })
  }
})
