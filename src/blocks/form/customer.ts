import { toRaw, watch } from 'vue'
import { getCustomerByPhone } from '@/common/api/module/customerManage'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import { same } from '@/common/helpers/same'
import { isPhone } from '@/common/helpers/verification'
import { useLookup } from './lookup'

/**
 * Another name with another number is another person: takes back what a form still has of the former one. With the same
 * name only the number has changed.
 */
export function leaveFormer(customer: CustomerInfo, former: CustomerInfo, phone: string): void {
  if (!former.phone || phone === former.phone || customer.name === former.name) return
  for (const field of Object.keys(former)) {
    if (field !== 'typeCode' && customer[field] === former[field]) customer[field] = null
  }
}

/**
 * Fills a form's customer from the phone number, when the service knows the person. Another number first takes
 * back what the person before had filled in, so that nobody ends up with somebody else's identity or account;
 * what the user typed since stays.
 */
export function useCustomerLookup(customer: () => CustomerInfo, phone: () => string) {
  let filled: CustomerInfo = {}
  let before: CustomerInfo = {}
  /** The customer that an edited record came with. */
  let stored: CustomerInfo = {}
  watch(customer, info => info.id && (stored = { ...info }), { immediate: true })

  function takeBack(): void {
    const info = customer()
    for (const field of Object.keys(filled)) {
      // A list in a form is not the one that it was set from.
      if (toRaw(info[field]) === filled[field]) info[field] = before[field]
    }
    filled = before = {}
    // The record's own number, put right after a slip, needs no answer to be that of its customer.
    info.id = (phone() === stored.phone && stored.id) || ''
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
      // What the service doesn't know of this one must not stay that of the other: an account least of all.
      const others = same(person.id, stored.id)
        ? []
        : Object.keys(stored).filter(field => info[field] === stored[field])
      const none = Object.fromEntries(others.map(field => [field, null]))
      filled = { ...none, ...person, typeCode: person.typeCode || 1, ...place }
      before = Object.fromEntries(Object.keys(filled).map(field => [field, info[field]]))
      Object.assign(info, filled)
    },
  })

  /** To be called at each change of the number. */
  function onPhone(): void {
    takeBack()
    if (isPhone(phone())) void ask()
  }
  /** To be called before the save. */
  const settle = () => customer().id || leaveFormer(customer(), stored, phone())
  return { onPhone, settle }
}
