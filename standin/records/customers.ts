import dayjs from 'dayjs'
import { CustomerType, type Customer } from '@/common/api/types/customerManage'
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
 * The customers of the sample leads, tickets and orders. Their ids are 1 to 18, and the first twelve have sold a car.
 * Customers that the user adds aren't in this list, so the sample records are always the same.
 */
export const sampleCustomers = defineRecords((world): Customer[] =>
  names.map((name, index) => {
    const seller = world.get(cars).find(car => car.form.customerInfo.id === index + 1)?.form.customerInfo
    return {
      typeCode: CustomerType.person,
      phone: `1390571${2000 + index * 137}`,
      sex: 1 + (index % 2),
      ...seller,
      ...createRegistration(world, index),
      id: index + 1,
      name,
      isImportance: index % 5 === 0 ? 1 : 0,
      tagList: [],
      interestList: [],
    }
  }),
)

/** All customers, the latest first. */
export const customers = defineRecords(world => [...world.get(sampleCustomers)])

/** Returns the store of a sample customer, the dates, and how the dealer got to know them. */
function createRegistration(world: World, index: number) {
  const { id: storeId, name: storeName } = world.get(stores)[index % 12]!
  const { nickname } = getStoreFollower(world, storeId)
  return {
    storeId,
    storeName,
    sourceCode: String(1001 + (index % 6)),
    provider: nickname,
    gradeCode: 'ABCD'[index % 4],
    createUser: nickname,
    createTime: dayjs()
      .subtract(index * 4, 'day')
      .format('YYYY-MM-DD 10:20'),
    birthday: dayjs()
      .subtract(28 + index, 'year')
      .add(index * 9, 'day')
      .format('YYYY-MM-DD'),
  }
}

/** The form of a lead, ticket or order. It contains the data of its customer. */
interface FormWithCustomer {
  customerInfo: Partial<Customer>
  storeId?: unknown
  source?: Customer['sourceCode']
  sourceCode?: Customer['sourceCode']
}

/**
 * Saves the customer of a form, and writes their id into the form. If a customer with this phone number or id exists,
 * this customer is updated, but keeps the previous phone number. Otherwise a new customer is created.
 */
export function saveCustomer(
  world: World,
  { customerInfo, storeId, source, sourceCode = source }: FormWithCustomer,
): Customer {
  const allCustomers = world.get(customers)
  const { id, phone } = customerInfo
  const existingCustomer =
    allCustomers.find(it => phone && it.phone === phone) ?? allCustomers.find(it => it.id === Number(id))
  customerInfo.id = existingCustomer?.id ?? world.nextId()
  const enteredValues = Object.fromEntries(
    Object.entries(customerInfo).filter(([, value]) => (value ?? '') !== ''),
  )
  if (existingCustomer) {
    const previousPhone = existingCustomer.phone
    Object.assign(existingCustomer, enteredValues)
    if (previousPhone) existingCustomer.phone = previousPhone
    return existingCustomer
  }

  const store = getStoreWithRegion(world, storeId)
  const customer: Customer = {
    typeCode: CustomerType.person,
    tagList: [],
    interestList: [],
    createTime: now(),
    storeId: store.storeId,
    storeName: store.storeName,
    sourceCode,
    ...enteredValues,
  }
  allCustomers.unshift(customer)
  return customer
}
