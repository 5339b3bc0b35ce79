import { getCustomerByPhone } from '@/common/api/module/customerManage'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import { isPhone } from '@/common/helpers/verification'
import { useLookup } from './lookup'

/**
 * Fills a form's customer from the phone number, when the service knows the person. Another number first takes
 * back what the person before had filled in, so that nobody ends up with somebody else's identity or account;
 * what the user typed since stays.
 */
export function useCustomerLookup(customer: () => CustomerInfo, phone: () => string) {
  let filled: CustomerInfo = {}
  let before: CustomerInfo = {}

  function takeBack(): void {
    const info = customer()
    for (const field of Object.keys(filled)) if (info[field] === filled[field]) info[field] = before[field]
    filled = before = {}
    info.id = ''
  }

  const ask = useLookup({
    text: phone,
    ask: number => getCustomerByPhone({ phone: number }),
    apply({ data: person }) {
      if (!person?.phone) return
      const info = customer()
      // The service and the forms name the parts of a place differently.
      const { provinceId = person.provinceCode, cityId = person.cityCode, areaId = person.areaCode } = person
      const place = { provinceCode: provinceId, cityCode: cityId, areaCode: areaId }
      filled = { ...person, typeCode: person.typeCode || 1, ...place }
      before = Object.fromEntries(Object.keys(filled).map(field => [field, info[field]]))
      Object.assign(info, filled)
    },
  })

  /** To be called at each change of the number. */
  return function onPhone(): void {
    takeBack()
    if (isPhone(phone())) void ask()
  }
}
