import dayjs from 'dayjs'
import type { Quotation } from '@/common/api/types/carManage'
import { on, getPage } from '../api'
import { carDetail, getCarWithPerm, getCar } from '../records/carViews'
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
  world.get(quotations).unshift({
    ...(params as Quotation),
    ...{ id, code: `BJ${dayjs().format('YYMMDD')}${id}`, vehicleId: car.id },
    ...{ creator: getNickname(call), storeName },
  })
  return id
})

on.post(`${service}/listVehicleQuotationPricesList`, ({ world, params }) => {
  const rows = world.get(quotations).filter(it => it.vehicleId === Number(params.vehicleId))
  return getPage(
    rows.map(it => ({
      ...it,
      avatarUrl: world.get(customers).find(({ id }) => id === Number(it.customerId))?.headPortrait,
      isVoided: dayjs(it.quotationDate).add(Number(it.validDays), 'day').isBefore(dayjs()),
    })),
    params,
  )
})

on.get(`${service}/{id}`, call => {
  const quotation = getQuotation(call, call.params.id)
  const { name: vehicleName, vin, firstImage } = carDetail(call, getCar(call, quotation.vehicleId))
  const fields = Object.entries(quotation).map(([name, value]) => [name, value === '' ? null : value])
  return addMissingFields('quotation', {
    ...Object.fromEntries(fields),
    ...{ vehicleName, vin, firstImage, leadSourceName: getEntryName('XSLY', quotation.leadSource) },
    insuranceList: quotation.insuranceList.map(({ name, type, model, typeVal }) => ({
      ...{ type, typeName: name },
      typeVal: model === 'number' && typeVal ? `${typeVal}万元` : typeVal,
    })),
  })
})

/** The list in which the user picks the customer of a quotation. */
on.post('erp-manage-customer/customerInfo/getSimplePage', ({ world, params }) => {
  const { keywords = '' } = params
  const found = world.get(customers).filter(it => `${it.name} ${it.phone}`.includes(keywords ?? ''))
  return getPage(
    found.map(({ id, name, phone, sex }) => ({ id, name, phone, sex })),
    params,
  )
})
