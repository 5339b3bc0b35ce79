/*
 * Stores price quotations for cars and reads them back, as a list for one car or as a single
 * quotation with details of its car. The save handler puts each quotation into the shared
 * `quotations` records, and the two reading handlers take it from there. They find the car through
 * `vehicleId` and compute everything that depends on the car or on today's date at each request.
 * The last handler is independent of these records and searches the customers.
 */
import dayjs from 'dayjs'
import type { Quotation } from '@/common/api/types/carManage'
import { on, getPage } from '../api'
import { toCarDetail, getCarWithPerm, getCar } from '../records/carViews'
import { customers } from '../records/customers'
import { getEntryName } from '../records/dictionaries'
import { addMissingFields } from '../records/forms'
import { getNickname } from '../records/log'
import { getQuotation, quotations } from '../records/quotations'

const service = 'erp-manage-vehicle/vehicleQuotationPrices'

on.post(`${service}/save`, call => {
  const { world, params } = call
  const car = getCarWithPerm(call, params.vehicleId, 'vehicle:add_quotation_prices')
  const id = world.nextId()
  const { storeName } = car.form
  // The request is spread first, so the values below it win over fields of the same name that the
  // client sends. `unshift` keeps the latest quotation at the top of the list.
  world.get(quotations).unshift({
    ...(params as Quotation),
    id,
    code: `BJ${dayjs().format('YYMMDD')}${id}`,
    vehicleId: car.id,
    creator: getNickname(call),
    storeName,
  })
  return id
})

on.post(`${service}/listVehicleQuotationPricesList`, ({ world, params }) => {
  const rows = world.get(quotations).filter(it => it.vehicleId === Number(params.vehicleId))
  const quotationsOfCar = rows.map(quotation => {
    const customer = world.get(customers).find(({ id }) => id === Number(quotation.customerId))
    // A `quotationDate` of 2024-05-01 without a time and 3 `validDays` give 2024-05-04 00:00. The
    // quotation is valid through 3 May and counts as voided after that moment.
    const endOfValidity = dayjs(quotation.quotationDate).add(Number(quotation.validDays), 'day')
    return {
      ...quotation,
      avatarUrl: customer?.headPortrait,
      isVoided: endOfValidity.isBefore(dayjs()),
    }
  })
  return getPage(quotationsOfCar, params)
})

on.get(`${service}/{id}`, call => {
  const quotation = getQuotation(call, call.params.id)
  const { name: vehicleName, vin, firstImage } = toCarDetail(call, getCar(call, quotation.vehicleId))
  // The real server returns null for empty fields.
  const fields = Object.entries(quotation).map(([name, value]) => [name, value === '' ? null : value])
  // The named fields come after the stored ones and replace them, including `insuranceList`.
  // There, a `typeVal` of 50 with the model `number` becomes "50万元", while an empty one stays
  // without a unit.
  return addMissingFields('quotation', {
    ...Object.fromEntries(fields),
    vehicleName,
    vin,
    firstImage,
    leadSourceName: getEntryName('XSLY', quotation.leadSource),
    insuranceList: quotation.insuranceList.map(({ name, type, model, typeVal }) => ({
      type,
      typeName: name,
      typeVal: model === 'number' && typeVal ? `${typeVal}万元` : typeVal,
    })),
  })
})

/** Returns the customers that the user can choose for a quotation. */
on.post('erp-manage-customer/customerInfo/getSimplePage', ({ world, params }) => {
  const keywords = params.keywords ?? ''
  // Name and phone are joined, so one keyword can match either. An empty keyword is part of every
  // string and returns all customers.
  const rows = world
    .get(customers)
    .filter(({ name, phone }) => `${name} ${phone}`.includes(keywords))
    .map(({ id, name, phone, sex }) => ({ id, name, phone, sex }))
  return getPage(rows, params)
})
