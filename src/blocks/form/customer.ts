import { toRaw, watch } from 'vue'
import { getCustomerByPhone } from '@/common/api/module/customerManage'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import { isBlank } from '@/common/helpers/amounts'
import { same } from '@/common/helpers/same'
import { isPhone } from '@/common/helpers/verification'
import { placeCodes } from './formRows'
import { useLookup } from './lookup'

const place: readonly string[] = Object.values(placeCodes)
const account: readonly string[] = ['receiver', 'receiverBank', 'receiverAccounts']
/** A place and an account are true only as a whole: half of one beside half of another is nobody's. */
const groupOf = (field: string) => [place, account].find(group => group.includes(field)) ?? [field]

/** How the deal began: stays whoever the customer turns out to be. */
const ofDeal = ['source', 'provider', 'mentalPrice']

const isNothing = (value: unknown) => isBlank(value) || value === 0
const differs = (one: unknown, other: unknown) => (one ?? '') !== (other ?? '')
const part = (info: CustomerInfo, fields: Iterable<string>): CustomerInfo =>
  Object.fromEntries([...fields].map(field => [field, info[field]]))

export interface CustomerLookup {
  customer(): CustomerInfo
  phone(): string
  /** Those that show the customer: what has no row belongs to the number, and goes and returns with it. */
  rows?(): { field: string; place?: Partial<Record<string, string>> }[]
  /** Shows the folded ones: what stays when the number changes is sent, so the user must see it. */
  unfold?(): void
  /** A stored customer in the words of the form. */
  named?(person: CustomerInfo): CustomerInfo
  /** Where the form keeps the customer's id. */
  idField?: string
}

/**
 * Fills a form's customer from the phone number, when the service knows the person; gives what is to be called at each
 * change of the number. Two things lie over each other: the form, with all that the user has typed or emptied in it, and
 * the person who has the number. What is shown is put together anew whenever one of them changes.
 */
export function useCustomerLookup({
  customer,
  phone,
  rows = () => [],
  unfold,
  named = person => person,
  idField = 'id',
}: CustomerLookup): () => void {
  let form: CustomerInfo = {}
  let person: CustomerInfo | undefined
  /** The number and the id that an edited record came with. */
  let own: CustomerInfo | undefined
  const typed = new Set<string>()
  /** Was typed since the present number: the user knew whose it is. */
  const since = new Set<string>()
  /** What was last put together, for which number, and whether it is about somebody else than the record's own. */
  let shown: CustomerInfo = {}
  let number = ''
  let isOthers = false

  watch(
    customer,
    info => {
      form = { ...toRaw(info) }
      shown = { ...form }
      const isNew = isNothing(info.phone) && isNothing(info[idField])
      own = isNew ? undefined : part(form, ['phone', idField])
      typed.clear()
      since.clear()
      // What a new form begins with is as good as typed.
      if (isNew) for (const field of Object.keys(form)) typed.add(field)
      person = undefined
      number = phone()
      isOthers = false
    },
    { immediate: true },
  )

  const isOwnNumber = () => !!own && same(phone(), own.phone ?? '')
  const isOwnId = (id: unknown) => !!own && !isNothing(id) && same(id, own[idField])

  /** Takes over into the form what the user has changed in what was shown. */
  function takeTyped(): void {
    const info = toRaw(customer())
    for (const field of Object.keys({ ...shown, ...info })) {
      if (!differs(info[field], shown[field])) continue
      // What is emptied of somebody else's was never the form's.
      if (isOthers && isNothing(info[field]) && shown[field] === person?.[field]) continue
      // The rest of an account stays with its owner, a place is chosen whole.
      const rest = account.includes(field) ? account.filter(it => !typed.has(it)) : []
      for (const it of rest) form[it] = isOthers ? null : info[it]
      for (const it of place.includes(field) ? place : [field]) {
        form[it] = info[it]
        typed.add(it)
        since.add(it)
      }
    }
  }

  function putTogether(): void {
    const isOwn = isOwnNumber() || isOwnId(person?.[idField])
    isOthers = !!person && !isOwn
    const withRow = rows().flatMap(({ field, place }) => (place ? Object.values(place) : field))
    const hasRow = (field: string) => withRow.some(name => name?.split('.').at(-1) === field)
    const fresh = [...typed].filter(field => field !== 'name' && groupOf(field).some(it => since.has(it)))
    const layers = isOwn
      ? [form, person]
      : person
        ? [part(form, fresh), person, part(form, typed)]
        : [part(form, [...typed, ...Object.keys(form).filter(hasRow)])]

    const info = customer()
    for (const field of Object.keys({ ...info, ...form, ...person })) {
      if (field === 'phone') continue
      const group = groupOf(field)
      const says = (layer?: CustomerInfo) => group.some(it => !isNothing(layer?.[it]))
      const isSettled = isOwn && group.some(it => typed.has(it))
      const layer = isSettled ? form : (ofDeal.includes(field) ? [form, person] : layers).find(says)
      const nothing = isNothing(form[field]) ? form[field] : null
      info[field] = layer ? (layer[field] ?? null) : nothing
    }
    // A lead without one would be saved for its former customer.
    info.id ||= ''
    if (person && isNothing(info.typeCode)) info.typeCode = 1
    shown = { ...toRaw(info) }
  }

  const ask = useLookup({
    text: phone,
    ask: number => getCustomerByPhone({ phone: number }),
    apply({ data }) {
      if (!data?.phone) return
      const found = {
        ...named(data),
        // The service and the forms name the parts of a place differently.
        provinceCode: data.provinceId || data.provinceCode,
        cityCode: data.cityId || data.cityCode,
        areaCode: data.areaId || data.areaCode,
      } as CustomerInfo
      // The record knows better who its own number belongs to.
      if (isOwnNumber() && !isNothing(own?.[idField]) && !isOwnId(found[idField])) return
      takeTyped()
      person = found
      putTogether()
    },
  })

  return () => {
    takeTyped()
    if (phone() !== number) {
      number = phone()
      person = undefined
      since.clear()
      putTogether()
    }
    if (!isPhone(number)) return
    if (own && !isOwnNumber()) unfold?.()
    void ask()
  }
}
