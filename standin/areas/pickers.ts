import dayjs from 'dayjs'
import { defaultStockCarOrder, LeadStatus } from '@/common/api/types/clueManage'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import { EnabledStatus } from '@/common/api/types/system'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { cars, isForSale } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { getEntryName } from '../records/dictionaries'
import { createLogEntry } from '../records/log'
import { getModels, series, years } from '../records/models'
import { filterPerms, getManagedStores, staff, stores } from '../records/institution'
import { customers } from '../records/customers'
import { purchaseLeads, saleLeads } from '../records/leads'
import { purchaseOrders, saleOrders } from '../records/orders'
import { tickets } from '../records/tickets'
import type { FollowedUpRecord } from '../records/followedUpRecords'
import type { RecordKind, World } from '../world'

/** Returns the record with an id. Throws if there is none. */
function getRecord<Row extends { id: unknown }>(world: World, kind: RecordKind<Row[]>, id: unknown): Row {
  const record = world.get(kind).find(it => it.id === Number(id))
  if (!record) throw new ApiError('A0400', '记录不存在')
  return record
}

// Picking the staff member who follows up a lead or ticket

/** The leads or tickets that a staff member can follow up, by the permission that is needed for it. */
const recordsByPerm: Record<string, RecordKind<FollowedUpRecord<{ followerId?: unknown }>[]>> = {
  'purchase_lead:followup': purchaseLeads,
  'sale_lead:followup': saleLeads,
  'ticket:followup': tickets,
}

/**
 * Returns the staff members who can take over a lead or ticket. The user sees how many open records each of them
 * already has.
 */
on.get('erp-system/v1/users/workerList', ({ world, params, userId }) => {
  const { regionId, storeId, keywords = '', perm } = params
  const { tenantId } = getRecord(world, staff, userId)
  const openRecords = world.get(recordsByPerm[perm]!).filter(({ status }) => status === LeadStatus.open)
  const countRecords = (memberId: number) =>
    openRecords.filter(({ form }) => Number(form.followerId) === memberId).length
  return world
    .get(staff)
    .filter(
      member =>
        member.tenantId === tenantId &&
        member.status === EnabledStatus.enabled &&
        member.nickname.includes(keywords) &&
        (!regionId || member.regionId === Number(regionId)) &&
        (!storeId || member.storeId === Number(storeId)) &&
        filterPerms(world, member.id, [perm]).length,
    )
    .map(member => ({
      userId: member.id,
      nickname: member.nickname,
      storeName: world.get(stores).find(store => store.id === member.storeId)?.name,
      followupNum: countRecords(member.id),
    }))
})

/** Returns a handler for an endpoint that assigns a lead or ticket to another staff member. */
const createDistributeHandler =
  (kind: RecordKind<FollowedUpRecord<{ followerId?: unknown }>[]>) => (call: ApiCall) => {
    const record = getRecord(call.world, kind, call.params.id)
    const { id: followerId, nickname } = getRecord(call.world, staff, call.params.userId)
    // The name is saved in two fields, because leads and tickets have different names for it.
    Object.assign(record.form, { followerId, follower: nickname, followerName: nickname })
    record.logs.unshift(createLogEntry(call, `派发给${nickname}`))
  }
on.put('erp-manage-opportunity/v1/purchaseLeads/{id}/distribute', createDistributeHandler(purchaseLeads))
on.put('erp-manage-opportunity/v1/saleLeads/{id}/distribute', createDistributeHandler(saleLeads))
on.put('erp-manage-ticket/v1/tickets/{id}/distribute', createDistributeHandler(tickets))

// The customer of a lead, ticket or order

/** The fields that leads, tickets and orders have in common. */
interface RecordWithCustomer {
  id: number
  form: { customerInfo: CustomerInfo; storeId?: unknown; source?: unknown; sourceCode?: unknown }
  createTime: string
  creator?: string
  createUser?: string
}

/**
 * Returns a handler for an endpoint that loads the customer of a lead, ticket or order. These records have different
 * names for the source of the customer and for the creator.
 */
const createCustomerHandler = (kind: RecordKind<RecordWithCustomer[]>) => (call: ApiCall) => {
  const { form, createTime, creator, createUser } = getRecord(call.world, kind, call.params.id)
  const { customerInfo } = form
  const customer = { ...customerInfo, ...call.world.get(customers).find(it => it.id === customerInfo.id) }
  return {
    ...customer,
    typeName: getEntryName('CUSSET', customer.typeCode),
    sexName: ['男', '女'][Number(customer.sex) - 1],
    occupationName: getEntryName('CUSZY', customer.occupation),
    sourceName: getEntryName('XSLY', form.source ?? form.sourceCode),
    location: [customer.provinceName, customer.cityName, customer.areaName].filter(Boolean).join(''),
    storeName: call.world.get(stores).find(it => it.id === Number(form.storeId))?.name,
    createUser: creator ?? createUser,
    createTime,
  }
}
on.get('erp-manage-opportunity/v1/purchaseLeads/{id}/customerDetails', createCustomerHandler(purchaseLeads))
on.get('erp-manage-opportunity/v1/saleLeads/{id}/customerDetails', createCustomerHandler(saleLeads))
on.get('erp-manage-ticket/v1/tickets/{id}/customerDetails', createCustomerHandler(tickets))
on.get('erp-manage-order/purchaseOrder/{id}/customerDetails', createCustomerHandler(purchaseOrders))
on.get('erp-manage-order/v1/saleOrders/{id}/customerDetails', createCustomerHandler(saleOrders))

// Picking stock cars for a lead or an order

type CarRow = ReturnType<typeof toCarRow>
const getCreateTime = (car: CarRow) => dayjs(car.createTime).valueOf()
/**
 * These functions return the value by which the list of stock cars is sorted. The app sends the code of the order: 2 is
 * the price, 3 the age, 4 the mileage.
 */
const sortValueGetters: Record<number, (car: CarRow) => number> = {
  [defaultStockCarOrder]: getCreateTime,
  2: car => car.suggestedSellingPrice ?? -1,
  3: car => getAgeInYears(car.registrationDate),
  4: car => Number(car.drivenDistance),
}

const getAgeInYears = (date: unknown) => dayjs().diff(String(date), 'year', true)

/** Returns whether a number is in a range. Both ends of the range are optional. */
function isInRange(value: unknown, from: unknown, to: unknown): boolean {
  // A missing value becomes NaN, which is never inside of a limit.
  const number = Number(value ?? NaN)
  return (!from || number >= Number(from)) && (!to || number <= Number(to))
}

/** The user selects one value for each of these fields. The list then contains only cars with exactly this value. */
const exactFields = [
  'brandId',
  'seriesId',
  'modelId',
  'year',
  'emissionStd',
  'exteriorColorId',
  'regionId',
  'storeId',
] as const

/** Returns the cars for sale. The user picks one or several of them for a lead or an order. */
on.post('erp-manage-vehicle/vehicle/getSelectPage', call => {
  const { world, params: filter } = call
  const managedStoreIds = getManagedStores(world, call.userId).map(it => it.id)
  const keywords = String(filter.keywords ?? '').toLowerCase()
  /** Returns whether the user manages the store of a car, and the car matches all filters. */
  const matches = (car: CarRow) =>
    managedStoreIds.includes(car.storeId) &&
    exactFields.every(field => !filter[field] || String(car[field]) === String(filter[field])) &&
    car.name.toLowerCase().includes(keywords) &&
    isInRange(getAgeInYears(car.registrationDate), filter.carAgeStart, filter.carAgeEnd) &&
    isInRange(car.drivenDistance, filter.drivenDistanceStart, filter.drivenDistanceEnd) &&
    isInRange(car.suggestedSellingPrice, filter.suggestedSellingPriceStart, filter.suggestedSellingPriceEnd)

  const getSortValue = sortValueGetters[Number(filter.orderName)] ?? getCreateTime
  const direction = filter.orderBy === 'asc' ? 1 : -1
  const rows = world
    .get(cars)
    .filter(car => isForSale(car) && !car.scrapStatus)
    .map(car => toCarRow(world, car))
    .filter(matches)
    .sort((a, b) => direction * (getSortValue(a) - getSortValue(b)))
  return getPage(rows, filter)
})

/** The models of a series, grouped by year. */
on.post('saaswebapi/api/PublicCarData/GetCarModelBySeriesIDAndYearMobile', ({ params }) => {
  const selectedSeries = series.find(it => it.id === Number(params.seriesId))
  return years.map(year => ({
    groupName: `${year}款`,
    values: selectedSeries
      ? getModels(selectedSeries, year).map(({ modelID, modelName }) => ({ id: modelID, name: modelName }))
      : [],
  }))
})
