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
  /** The form makes a record, though it may begin with somebody's number: the service tells who he is. */
  isNew?: boolean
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
 * change of the number, and with whom the user takes from the phone's address book. Two things lie over each other: the
 * form, with all that the user has typed or emptied in it, and the person who has the number. What is shown is put
 * together anew whenever one of them changes.
 */
export function useCustomerLookup({
  customer,
  phone,
  isNew = false,
  rows = () => [],
  unfold,
  named = person => person,
  idField = 'id',
}: CustomerLookup): (contact?: { name: string }) => void {
  let form: CustomerInfo = {}
  let person: CustomerInfo | undefined
  /** The number, the name and the id that an edited record came with. */
  let own: CustomerInfo | undefined
  const typed = new Set<string>()
  /** Was typed since the service was asked: the user knew whose number it is. */
  const since = new Set<string>()
  /** What stood there when the form was last compared with it, and for which number. */
  let shown: CustomerInfo = {}
  let number = ''
  /** The last name that came from the address book. */
  let contactName: string | undefined

  watch(
    customer,
    info => {
      form = { ...toRaw(info) }
      shown = { ...form }
      const begins = isNew || (isNothing(info.phone) && isNothing(info[idField]))
      own = begins ? undefined : part(form, ['phone', 'name', idField])
      typed.clear()
      since.clear()
      // What a new form begins with is as good as typed.
      if (begins) for (const field of Object.keys(form)) typed.add(field)
      person = undefined
      number = phone()
    },
    { immediate: true },
  )

  const isOwnNumber = () => !!own && same(number, own.phone ?? '')
  const isOwnId = (id: unknown) => !!own && !isNothing(id) && same(id, own[idField])
  /** Whether what is shown is about the customer of the edited record. */
  const isOwn = () => isOwnNumber() || isOwnId(person?.[idField])

  /** Takes over into the form what the user has changed in what was shown. */
  function takeTyped(): void {
    const info = toRaw(customer())
    const isOthers = !!person && !isOwn()
    for (const field of Object.keys({ ...shown, ...info })) {
      if (!differs(info[field], shown[field])) continue
      const isOthersEmptied = isOthers && isNothing(info[field])
      // What is emptied of somebody else's was never the form's.
      if (isOthersEmptied && shown[field] === person?.[field]) continue
      // The rest of an account stays with its owner, a place is chosen whole.
      const rest = account.includes(field) && !isOthersEmptied ? account.filter(it => !typed.has(it)) : []
      for (const it of rest) form[it] = isOthers ? null : info[it]
      for (const it of place.includes(field) ? place : [field]) {
        form[it] = info[it]
        typed.add(it)
        since.add(it)
      }
    }
    shown = { ...info }
  }

  const hasRow = (field: string) =>
    rows().some(row =>
      [row.field, ...Object.values(row.place ?? {})].some(path => path?.split('.').at(-1) === field),
    )

  /** Where a field's value may come from: the first that has something counts. */
  function layersOf(field: string): (CustomerInfo | undefined)[] {
    if (ofDeal.includes(field)) return [form, person]
    const group = groupOf(field)
    const isTyped = group.some(it => typed.has(it))
    if (isOwn()) return isTyped ? [form] : [form, person]
    if (!person) return isTyped || hasRow(field) ? [form] : []
    const isNewer = field !== 'name' && group.some(it => since.has(it))
    return isNewer ? [part(form, typed), person] : [person, part(form, typed)]
  }

  function putTogether(): void {
    // The record's own customer keeps his name: the address book's is a nickname, or somebody else's.
    if (isOwn() && form.name === contactName) {
      form.name = own!.name
      typed.delete('name')
    }
    const info = customer()
    for (const field of Object.keys({ ...info, ...form, ...person })) {
      if (field === 'phone') continue
      const says = (layer?: CustomerInfo) => groupOf(field).some(it => !isNothing(layer?.[it]))
      const layer = layersOf(field).find(says)
      // A record goes back with what it came with, be it "" or null.
      const nothing = isNothing(form[field]) ? form[field] : null
      info[field] = layer ? (layer[field] ?? null) : nothing
    }
    // Null would not do: a lead would be saved for its former customer.
    if (!isOwn()) for (const id of ['id', idField]) info[id] ||= ''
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

  return contact => {
    takeTyped()
    since.clear()
    if (phone() !== number) {
      number = phone()
      person = undefined
      putTogether()
    }
    if (contact) {
      contactName = contact.name
      customer().name = contactName
    }
    if (!isPhone(number)) return
    if (own && !isOwnNumber()) unfold?.()
    void ask()
  }
}
