import type { ClueForm, SaleClueForm } from '@/common/api/types/clueManage'
import { kind } from '../world'
import { inWan } from './amounts'
import { cars } from './cars'
import { firstCustomers } from './customers'
import { keptIn, started, statusOf, storeAt, type Followed } from './followed'
import { modelChoice, series, years } from './models'

export type PurchaseLead = Followed<ClueForm>
export type SaleLead = Followed<SaleClueForm>

/** What a customer wants to spend; either end may be open. */
export function budgetOf({ budgetBegin, budgetEnd }: SaleClueForm): string {
  const [from, to] = [inWan(budgetBegin), inWan(budgetEnd)]
  if (from && to) return `${from}-${to}万元`
  return to ? `${to}万元以内` : from ? `${from}万元以上` : ''
}

export const purchaseLeads = kind((world): PurchaseLead[] =>
  Array.from({ length: 24 }, (_, at) =>
    started(world, at, 'CX', statusOf(at), {
      ...keptIn(world, storeAt(world, at)),
      ...modelChoice(series[(at * 3) % 20]!, years[2 + (at % 5)]!),
      id: at + 1,
      source: String(1001 + (at % 6)),
      commission: at % 3 ? 500 : 0,
      customerInfo: { ...world.of(firstCustomers)[at % 18]! },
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

export const saleLeads = kind((world): SaleLead[] =>
  Array.from({ length: 24 }, (_, at) => {
    const attentionCarIdList = [world.of(cars)[(at * 7) % 60]!.id]
    return started(world, at, 'SX', statusOf(at), {
      ...keptIn(world, storeAt(world, at)),
      id: at + 1,
      source: String(1001 + (at % 6)),
      customerInfo: { ...world.of(firstCustomers)[(at * 5) % 18]! },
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
