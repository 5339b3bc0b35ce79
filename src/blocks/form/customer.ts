import { toRaw, watch } from 'vue'
import { getCustomerByPhone } from '@/common/api/module/customerManage'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import { isBlank } from '@/common/helpers/amounts'
import { same } from '@/common/helpers/same'
import { isPhone } from '@/common/helpers/verification'
import { placeCodes } from './formRows'
import { useLookup } from './lookup'

const placeFields: readonly string[] = Object.values(placeCodes)
/** What is true only together: an account without its owner is somebody else's. */
const groups: readonly (readonly string[])[] = [['receiver', 'receiverBank', 'receiverAccounts'], placeFields]
const groupOf = (field: string) => groups.find(group => group.includes(field)) ?? [field]

/** How the deal began: stays whoever the customer turns out to be. */
const ofDeal = ['source', 'provider', 'mentalPrice']

const part = (info: CustomerInfo, fields: string[]): CustomerInfo =>
  Object.fromEntries(fields.map(field => [field, info[field]]))

export interface CustomerLookup {
  customer(): CustomerInfo
  phone(): string
  /** Those that show the customer: what has no row belongs to the number, and goes and returns with it. */
  rows?(): { field: string; place?: Partial<Record<string, string>> }[]
  /** Shows the folded ones: what stays when the number changes is sent, so the user must see it. */
  unfold?(): void
  /** A stored customer in the words of the form. */
  named?(person: CustomerInfo): CustomerInfo
}

/**
 * Fills a form's customer from the phone number, when the service knows the person; gives what is to be called at each
 * change of the number. Another number first takes back what the person before had filled in. What the user typed stays.
 */
export function useCustomerLookup({
  customer,
  phone,
  rows = () => [],
  unfold,
  named = person => person,
}: CustomerLookup): () => void {
  /** The customer that an edited record came with. */
  let own: CustomerInfo = {}
  let filled: CustomerInfo = {}
  let before: CustomerInfo = {}
  watch(
    customer,
    info => {
      const fields = Object.keys(info).filter(field => !ofDeal.includes(field))
      own = info.phone ? part(info, fields) : {}
      filled = before = {}
    },
    { immediate: true },
  )

  const ask = useLookup({
    text: phone,
    form: customer,
    ask: number => getCustomerByPhone({ phone: number }),
    apply({ data: person }, stands) {
      if (!person?.phone) return
      const info = customer()
      // What the service doesn't know of this one must not stay that of the other: an account least of all.
      const isOwn = phone() === own.phone || same(person.id, own.id)
      const others = isOwn
        ? []
        : Object.keys(own).filter(field =>
            // Of a place no part is his alone.
            (placeFields.includes(field) ? placeFields : [field]).every(part => info[part] === own[part]),
          )
      const known: CustomerInfo = {
        ...named(person),
        typeCode: person.typeCode || 1,
        // The service and the forms name the parts of a place differently.
        provinceCode: person.provinceId ?? person.provinceCode,
        cityCode: person.cityId ?? person.cityCode,
        areaCode: person.areaId ?? person.areaCode,
      }
      // A place is one: his whole, or without one of his own the one that was typed.
      for (const field of placeFields) {
        if (known.provinceCode) known[field] ??= ''
        else delete known[field]
      }
      const open = Object.keys(known).filter(field => {
        if (field === 'name' && person.name) return true
        const group = groupOf(field)
        // The record may know more of its own customer than the service does.
        return (
          stands(...group) && !(isOwn && group.some(part => isBlank(known[part]) && !isBlank(info[part])))
        )
      })
      filled = { ...Object.fromEntries(others.map(field => [field, null])), ...part(known, open) }
      before = part(info, Object.keys(filled))
      Object.assign(info, filled)
    },
  })

  return () => {
    const info = customer()
    // A list in a form is not the one that it was set from.
    const untouched = Object.keys(filled).filter(field => toRaw(info[field]) === filled[field])
    for (const field of untouched) {
      const isWhole = groupOf(field).every(part => !(part in filled) || untouched.includes(part))
      if (isWhole) info[field] = before[field]
      else if (!placeFields.includes(field)) info[field] = null
    }
    filled = before = {}
    // The record's own number, put right after a slip, needs no answer to be that of its customer.
    const isOwn = phone() === own.phone
    const shown = rows().flatMap(({ field, place }) => (place ? Object.values(place) : field))
    const hidden = Object.keys(own).filter(field => !shown.some(name => name?.split('.').at(-1) === field))
    for (const field of hidden) info[field] = isOwn ? own[field] : null
    info.id ||= ''
    if (!isPhone(phone())) return
    if (own.phone && !isOwn) unfold?.()
    void ask()
  }
}
