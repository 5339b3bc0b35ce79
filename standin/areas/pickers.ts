import dayjs from 'dayjs'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import { on, paged, Refusal, type Call } from '../api'
import { cars } from '../records/cars'
import { carRow } from '../records/carViews'
import { nameOf } from '../records/dictionaries'
import { logEntry } from '../records/log'
import { modelsOf, series, years } from '../records/models'
import { heldPerms, managedStores, staff, stores } from '../records/organisation'
import { customers } from '../records/customers'
import { purchaseLeads, saleLeads } from '../records/leads'
import { purchaseOrders, saleOrders } from '../records/orders'
import { tickets } from '../records/tickets'
import { type Followed } from '../records/followed'
import type { Kind, World } from '../world'

const recordOf = <Row extends { id: unknown }>(world: World, kind: Kind<Row[]>, id: unknown): Row => {
  const record = world.of(kind).find(it => it.id === Number(id))
  if (!record) throw new Refusal('A0400', '记录不存在')
  return record
}

// Staff

/** What a member of staff has under way, by the right that it needs. */
const followed: Record<string, Kind<Followed<object>[]>> = {
  'purchase_lead:followup': purchaseLeads,
  'sale_lead:followup': saleLeads,
  'ticket:followup': tickets,
}

on.get('erp-system/v1/users/workerList', ({ world, params, userId }) => {
  const { regionId, storeId, keywords = '', perm } = params
  const { tenantId } = recordOf(world, staff, userId)
  return world
    .of(staff)
    .filter(
      it =>
        it.tenantId === tenantId &&
        it.status === 1 &&
        it.nickname.includes(keywords) &&
        (!regionId || it.regionId === Number(regionId)) &&
        (!storeId || it.storeId === Number(storeId)) &&
        heldPerms(world, it.id, [perm]).length,
    )
    .map(it => ({
      userId: it.id,
      nickname: it.nickname,
      storeName: world.of(stores).find(store => store.id === it.storeId)?.name,
      followupNum: world
        .of(followed[perm]!)
        .filter(
          ({ status, form }) =>
            status === 1 && Number((form as { followerId?: unknown }).followerId) === it.id,
        ).length,
    }))
})

const reassign = (kind: Kind<Followed<object>[]>) => (call: Call) => {
  const record = recordOf(call.world, kind, call.params.id)
  const { id: followerId, nickname } = recordOf(call.world, staff, call.params.userId)
  Object.assign(record.form, { followerId, follower: nickname, followerName: nickname })
  record.logs.unshift(logEntry(call, `派发给${nickname}`))
}
on.put('erp-manage-opportunity/v1/purchaseLeads/{id}/distribute', reassign(purchaseLeads))
on.put('erp-manage-opportunity/v1/saleLeads/{id}/distribute', reassign(saleLeads))
on.put('erp-manage-ticket/v1/tickets/{id}/distribute', reassign(tickets))

// Customers

interface Traded {
  id: number
  form: { customerInfo: CustomerInfo; storeId?: unknown; source?: unknown; sourceCode?: unknown }
  createTime: string
  creator?: string
  createUser?: string
}

/** The person or company behind a record, as the card shows it. */
const customerOf = (kind: Kind<Traded[]>) => (call: Call) => {
  const { form, createTime, creator, createUser } = recordOf(call.world, kind, call.params.id)
  const { customerInfo } = form
  const customer = { ...customerInfo, ...call.world.of(customers).find(it => it.id === customerInfo.id) }
  return {
    ...customer,
    typeName: nameOf('CUSSET', customer.typeCode),
    sexName: ['男', '女'][Number(customer.sex) - 1],
    occupationName: nameOf('CUSZY', customer.occupation),
    sourceName: nameOf('XSLY', form.source ?? form.sourceCode),
    location: [customer.provinceName, customer.cityName, customer.areaName].filter(Boolean).join(''),
    storeName: call.world.of(stores).find(it => it.id === Number(form.storeId))?.name,
    createUser: creator ?? createUser,
    createTime,
  }
}
on.get('erp-manage-opportunity/v1/purchaseLeads/{id}/customerDetails', customerOf(purchaseLeads))
on.get('erp-manage-opportunity/v1/saleLeads/{id}/customerDetails', customerOf(saleLeads))
on.get('erp-manage-ticket/v1/tickets/{id}/customerDetails', customerOf(tickets))
on.get('erp-manage-order/purchaseOrder/{id}/customerDetails', customerOf(purchaseOrders))
on.get('erp-manage-order/v1/saleOrders/{id}/customerDetails', customerOf(saleOrders))

// Stock cars

/** What the four columns sort by. */
const sortKeys: Record<number, (car: ReturnType<typeof carRow>) => number> = {
  1: car => dayjs(car.createTime).valueOf(),
  2: car => car.suggestedSellingPrice ?? -1,
  3: car => ageOf(car.registrationDate),
  4: car => Number(car.drivenDistance),
}
const ageOf = (date: unknown) => dayjs().diff(String(date), 'year', true)
const isWithin = (value: unknown, from: unknown, to: unknown) =>
  (!from || Number(value ?? NaN) >= Number(from)) && (!to || Number(value ?? NaN) <= Number(to))

on.post('erp-manage-vehicle/vehicle/getSelectPage', call => {
  const { world, params: query } = call
  const managed = managedStores(world, call.userId).map(it => it.id)
  const same = [
    ...(['brandId', 'seriesId', 'modelId', 'year'] as const),
    ...(['emissionStd', 'exteriorColorId', 'regionId', 'storeId'] as const),
  ]
  const words = String(query.keywords ?? '').toLowerCase()
  const found = world
    .of(cars)
    .filter(car => car.stockStatus === 1 && car.saleStatus !== 2 && !car.scrapStatus)
    .map(car => carRow(world, car))
    .filter(
      car =>
        managed.includes(car.storeId) &&
        same.every(key => !query[key] || String(car[key]) === String(query[key])) &&
        car.name.toLowerCase().includes(words) &&
        isWithin(ageOf(car.registrationDate), query.carAgeStart, query.carAgeEnd) &&
        isWithin(car.drivenDistance, query.drivenDistanceStart, query.drivenDistanceEnd) &&
        isWithin(car.suggestedSellingPrice, query.suggestedSellingPriceStart, query.suggestedSellingPriceEnd),
    )
  const key = sortKeys[Number(query.orderName)] ?? sortKeys[1]!
  const direction = query.orderBy === 'asc' ? 1 : -1
  return paged(
    found.sort((a, b) => direction * (key(a) - key(b))),
    query,
  )
})

/** The models of a series by year. */
on.post('saaswebapi/api/PublicCarData/GetCarModelBySeriesIDAndYearMobile', ({ params }) => {
  const of = series.find(it => it.id === Number(params.seriesId))
  return years.map(year => ({
    groupName: `${year}款`,
    values: of ? modelsOf(of, year).map(({ modelID, modelName }) => ({ id: modelID, name: modelName })) : [],
  }))
})
