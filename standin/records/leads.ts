import type { PurchaseLeadForm, SaleLeadForm } from '@/common/api/types/clueManage'
import { defineRecords } from '../world'
import { toWan } from './amounts'
import { cars } from './cars'
import { initialCustomers } from './customers'
import {
  getStoreAndFollower,
  createInitialRecord,
  getInitialStatus,
  getInitialStoreId,
  type FollowedUpRecord,
} from './followedUpRecords'
import { toModelChoice, series, years } from './models'

export type PurchaseLead = FollowedUpRecord<PurchaseLeadForm>
export type SaleLead = FollowedUpRecord<SaleLeadForm>

/** What a customer wants to spend; either end may be open. */
export function formatBudget({ budgetBegin, budgetEnd }: SaleLeadForm): string {
  const [from, to] = [toWan(budgetBegin), toWan(budgetEnd)]
  if (from && to) return `${from}-${to}万元`
  return to ? `${to}万元以内` : from ? `${from}万元以上` : ''
}

export const purchaseLeads = defineRecords((world): PurchaseLead[] =>
  Array.from({ length: 24 }, (_, at) =>
    createInitialRecord(world, at, 'CX', getInitialStatus(at), {
      ...getStoreAndFollower(world, getInitialStoreId(world, at)),
      ...toModelChoice(series[(at * 3) % 20]!, years[2 + (at % 5)]!),
      id: at + 1,
      source: String(1001 + (at % 6)),
      commission: at % 3 ? 500 : 0,
      customerInfo: { ...world.get(initialCustomers)[at % 18]! },
      intentionLevel: 'HABC'[at % 4],
      carType: 1,
      mileage: 30000 + at * 1700,
      licensingDate: `${years[2 + (at % 5)]}-0${1 + (at % 9)}-15`,
      carBodyColor: String(301 + (at % 7)),
      expectedPrice: 80000 + at * 5000,
      remark: '',
    }),
  ),
)

export const saleLeads = defineRecords((world): SaleLead[] =>
  Array.from({ length: 24 }, (_, at) => {
    const attentionCarIdList = [world.get(cars)[(at * 7) % 60]!.id]
    return createInitialRecord(world, at, 'SX', getInitialStatus(at), {
      ...getStoreAndFollower(world, getInitialStoreId(world, at)),
      id: at + 1,
      source: String(1001 + (at % 6)),
      customerInfo: { ...world.get(initialCustomers)[(at * 5) % 18]! },
      intentionLevel: 'HABC'[at % 4],
      budgetBegin: 100000,
      budgetEnd: 200000 + at * 5000,
      paymentMethod: 2,
      carType: 1,
      attentionCarIdList,
      attentionCarList: [],
      focusPointList: ['1', '2'],
      carBodyColorList: ['999'],
      mileageList: ['999'],
      gearboxList: ['999'],
      emissionStandardList: ['999'],
    })
  }),
)
