import dayjs from 'dayjs'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { cars } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { getEntryName } from '../records/dictionaries'
import { createLogEntry } from '../records/log'
import { getModels, series, years } from '../records/models'
import { filterPerms, getManagedStores, staff, stores } from '../records/institution'
import { customers } from '../records/customers'
import { purchaseLeads, saleLeads } from '../records/leads'
import { purchaseOrders, saleOrders } from '../records/orders'
import { tickets } from '../records/tickets'
import { type FollowedUpRecord } from '../records/followedUpRecords'
import type { RecordKind, World } from '../world'

const getRecord = <Row extends { id: unknown }>(world: World, kind: RecordKind<Row[]>, id: unknown): Row => {
  const record = world.get(kind).find(it => it.id === Number(id))
  if (!record) throw new ApiError('A0400', '记录不存在')
  return record
}

// Staff

/** The leads or tickets that a staff member follows up, by the permission that is needed for it. */
const recordsByPerm: Record<string, RecordKind<FollowedUpRecord<object>[]>> = {
  'purchase_lead:followup': purchaseLeads,
  'sale_lead:followup': saleLeads,
  'ticket:followup': tickets,
}

on.get('erp-system/v1/users/workerList', ({ world, params, userId }) => {
  const { regionId, storeId, keywords = '', perm } = params
  const { tenantId } = getRecord(world, staff, userId)
  return world
    .get(staff)
    .filter(
      member =>
        member.tenantId === tenantId &&
        member.status === 1 &&
        member.nickname.includes(keywords) &&
        (!regionId || member.regionId === Number(regionId)) &&
        (!storeId || member.storeId === Number(storeId)) &&
        filterPerms(world, member.id, [perm]).length,
    )
    .map(member => ({
      userId: member.id,
      nickname: member.nickname,
      storeName: world.get(stores).find(store => store.id === member.storeId)?.name,
      followupNum: world
        .get(recordsByPerm[perm]!)
        .filter(
          ({ status, form }) =>
            status === 1 && Number((form as { followerId?: unknown }).followerId) === member.id,
        ).length,
    }))
})

const createDistributeHandler = (kind: RecordKind<FollowedUpRecord<object>[]>) => (call: ApiCall) => {
  const record = getRecord(call.world, kind, call.params.id)
  const { id: followerId, nickname } = getRecord(call.world, staff, call.params.userId)
  Object.assign(record.form, { followerId, follower: nickname, followerName: nickname })
  record.logs.unshift(createLogEntry(call, `派发给${nickname}`))
}
on.put('erp-manage-opportunity/v1/purchaseLeads/{id}/distribute', createDistributeHandler(purchaseLeads))
on.put('erp-manage-opportunity/v1/saleLeads/{id}/distribute', createDistributeHandler(saleLeads))
on.put('erp-manage-ticket/v1/tickets/{id}/distribute', createDistributeHandler(tickets))

// Customers

interface RecordWithCustomer {
  id: number
  form: { customerInfo: CustomerInfo; storeId?: unknown; source?: unknown; sourceCode?: unknown }
  createTime: string
  creator?: string
  createUser?: string
}

/** Returns a handler for the customer of a record. */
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

// Stock cars

/** The values by which the list of stock cars is sorted, by the code that the app sends. */
const sortKeys: Record<number, (car: ReturnType<typeof toCarRow>) => number> = {
  1: car => dayjs(car.createTime).valueOf(),
  2: car => car.suggestedSellingPrice ?? -1,
  3: car => getCarAge(car.registrationDate),
  4: car => Number(car.drivenDistance),
}
const getCarAge = (date: unknown) => dayjs().diff(String(date), 'year', true)
const isWithin = (value: unknown, from: unknown, to: unknown) =>
  (!from || Number(value ?? NaN) >= Number(from)) && (!to || Number(value ?? NaN) <= Number(to))

on.post('erp-manage-vehicle/vehicle/getSelectPage', call => {
  const { world, params: query } = call
  const managed = getManagedStores(world, call.userId).map(it => it.id)
  const exactFields = [
    ...(['brandId', 'seriesId', 'modelId', 'year'] as const),
    ...(['emissionStd', 'exteriorColorId', 'regionId', 'storeId'] as const),
  ]
  const keywords = String(query.keywords ?? '').toLowerCase()
  const found = world
    .get(cars)
    .filter(car => car.stockStatus === 1 && car.saleStatus !== 2 && !car.scrapStatus)
    .map(car => toCarRow(world, car))
    .filter(
      car =>
        managed.includes(car.storeId) &&
        exactFields.every(key => !query[key] || String(car[key]) === String(query[key])) &&
        car.name.toLowerCase().includes(keywords) &&
        isWithin(getCarAge(car.registrationDate), query.carAgeStart, query.carAgeEnd) &&
        isWithin(car.drivenDistance, query.drivenDistanceStart, query.drivenDistanceEnd) &&
        isWithin(car.suggestedSellingPrice, query.suggestedSellingPriceStart, query.suggestedSellingPriceEnd),
    )
  const getSortValue = sortKeys[Number(query.orderName)] ?? sortKeys[1]!
  const direction = query.orderBy === 'asc' ? 1 : -1
  return getPage(
    found.sort((a, b) => direction * (getSortValue(a) - getSortValue(b))),
    query,
  )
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
