import dayjs from 'dayjs'
import type { Quotation } from '@/common/api/types/carManage'
import { on, paged } from '../api'
import { carDetail, carFor, carOf } from '../records/carViews'
import { customers } from '../records/customers'
import { nameOf } from '../records/dictionaries'
import { whole } from '../records/forms'
import { nicknameOf } from '../records/log'
import { quotationOf, quotations } from '../records/quotations'

const service = 'erp-manage-vehicle/vehicleQuotationPrices'

on.post(`${service}/save`, call => {
  const { world, params } = call
  const car = carFor(call, params.vehicleId, 'vehicle:add_quotation_prices')
  const id = world.nextId()
  const { storeName } = car.form
  world.of(quotations).unshift({
    ...(params as Quotation),
    ...{ id, code: `BJ${dayjs().format('YYMMDD')}${id}`, vehicleId: car.id },
    ...{ creator: nicknameOf(call), storeName },
  })
  return id
})

on.post(`${service}/listVehicleQuotationPricesList`, ({ world, params }) => {
  const rows = world.of(quotations).filter(it => it.vehicleId === Number(params.vehicleId))
  return paged(
    rows.map(it => ({
      ...it,
      avatarUrl: world.of(customers).find(({ id }) => id === Number(it.customerId))?.headPortrait,
      isVoided: dayjs(it.quotationDate).add(Number(it.validDays), 'day').isBefore(dayjs()),
    })),
    params,
  )
})

on.get(`${service}/{id}`, call => {
  const quotation = quotationOf(call, call.params.id)
  const { name: vehicleName, vin, firstImage } = carDetail(call, carOf(call, quotation.vehicleId))
  const given = Object.entries(quotation).map(([name, value]) => [name, value === '' ? null : value])
  return whole('quotation', {
    ...Object.fromEntries(given),
    ...{ vehicleName, vin, firstImage, leadSourceName: nameOf('XSLY', quotation.leadSource) },
    insuranceList: quotation.insuranceList.map(({ name, type, model, typeVal }) => ({
      ...{ type, typeName: name },
      typeVal: model === 'number' && typeVal ? `${typeVal}万元` : typeVal,
    })),
  })
})

/** The customers to choose one from. */
on.post('erp-manage-customer/customerInfo/getSimplePage', ({ world, params }) => {
  const { keywords = '' } = params
  const found = world.of(customers).filter(it => `${it.name} ${it.phone}`.includes(keywords ?? ''))
  return paged(
    found.map(({ id, name, phone, sex }) => ({ id, name, phone, sex })),
    params,
  )
})
