import dayjs from 'dayjs'
import type { Customer } from '@/common/api/types/customerManage'
import { defineRecords, type World } from '../world'
import { cars } from './cars'
import { getStoreFollower } from './followedUpRecords'
import { now } from './log'
import { getStoreWithRegion, stores } from './institution'

const names =
  '王建国 李秀英 张伟 刘洋 陈静 杨帆 赵磊 黄丽 周涛 吴敏 徐明 孙悦 林志远 何雪 郭强 马晓燕 罗丹 梁勇'.split(
    ' ',
  )

/**
 * Ids 1 to 18; the first twelve have sold a car. The leads, work orders and orders of the first start are theirs, whoever
 * has come before those are first asked for.
 */
export const initialCustomers = defineRecords((world): Customer[] =>
  names.map((name, at) => {
    const seller = world.get(cars).find(car => car.form.customerInfo.id === at + 1)?.form.customerInfo
    return {
      typeCode: 1,
      phone: `1390571${2000 + at * 137}`,
      sex: 1 + (at % 2),
      ...seller,
      ...registered(world, at),
      id: at + 1,
      name,
      isImportance: at % 5 === 0 ? 1 : 0,
      tagList: [],
      interestList: [],
    }
  }),
)

export const customers = defineRecords(world => [...world.get(initialCustomers)])

/** Who brought a customer, where from and when. */
function registered(world: World, at: number) {
  const { id: storeId, name: storeName } = world.get(stores)[at % 12]!
  const { nickname } = getStoreFollower(world, storeId)
  return {
    storeId,
    storeName,
    sourceCode: String(1001 + (at % 6)),
    provider: nickname,
    gradeCode: String(1 + (at % 3)),
    createUser: nickname,
    createTime: dayjs()
      .subtract(at * 4, 'day')
      .format('YYYY-MM-DD 10:20'),
    birthday: dayjs()
      .subtract(28 + at, 'year')
      .add(at * 9, 'day')
      .format('YYYY-MM-DD'),
  }
}

/** What brings a customer: a lead, a work order or an order. */
interface Origin {
  customerInfo: Partial<Customer>
  storeId?: unknown
  source?: Customer['sourceCode']
  sourceCode?: Customer['sourceCode']
}

/**
 * The customer with a form's phone number, or with its id, with what the form says laid over; else a new one. The form
 * gets his id, and he keeps his present number.
 */
export function saveCustomer(
  world: World,
  { customerInfo, storeId, source, sourceCode = source }: Origin,
): Customer {
  const all = world.get(customers)
  const { id, phone } = customerInfo
  const known = all.find(it => phone && it.phone === phone) ?? all.find(it => it.id === Number(id))
  customerInfo.id = known?.id ?? world.nextId()
  const said = Object.fromEntries(Object.entries(customerInfo).filter(([, value]) => (value ?? '') !== ''))
  if (known) return Object.assign(known, said, known.phone && { phone: known.phone })
  const place = getStoreWithRegion(world, storeId)
  const customer: Customer = {
    ...{ typeCode: 1, tagList: [], interestList: [], createTime: now() },
    ...{ storeId: place.storeId, storeName: place.storeName, sourceCode },
    ...said,
  }
  all.unshift(customer)
  return customer
}
