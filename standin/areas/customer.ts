import { on } from '../api'
import { customers } from '../records/trade'

const service = 'erp-manage-customer'

on.get(`${service}/customerInfo/getByPhone/{phone}`, ({ world, params }) => {
  const customer = world.of(customers).find(it => it.phone === params.phone)
  if (!customer) return null
  const { provinceCode: provinceId, cityCode: cityId, areaCode: areaId } = customer
  return { ...customer, provinceId, cityId, areaId }
})
