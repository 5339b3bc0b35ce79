/*
 * Builds 24 sample purchase leads and 24 sample sales leads, and turns the budget of a sales lead
 * into text. Most sample values are derived from the index with remainders, so they repeat in
 * fixed cycles. Each lead gets a shallow copy of its sample customer, because several leads use
 * the same one: purchase leads 1 and 19 both take the first.
 */
import type { PurchaseLeadForm, SaleLeadForm } from '@/common/api/types/clueManage'
import { defineRecords } from '../world'
import { toWan } from './amounts'
import { cars } from './cars'
import { sampleCustomers } from './customers'
import {
  getStoreAndFollower,
  createSampleRecord,
  getSampleStatus,
  getSampleStoreId,
  type FollowedUpRecord,
} from './followedUpRecords'
import { toModelChoice, series, years } from './models'

export type PurchaseLead = FollowedUpRecord<PurchaseLeadForm>
export type SaleLead = FollowedUpRecord<SaleLeadForm>

/** Formats the budget of a customer, for example "10-15万元". The minimum or the maximum may be missing. */
export function formatBudget({ budgetBegin, budgetEnd }: SaleLeadForm): string {
  // The checks below treat any falsy result of `toWan` as a missing limit.
  const [minimum, maximum] = [toWan(budgetBegin), toWan(budgetEnd)]
  if (minimum && maximum) return `${minimum}-${maximum}万元`
  if (maximum) return `${maximum}万元以内`
  // Without either limit, the result is an empty text.
  return minimum ? `${minimum}万元以上` : ''
}

/** All purchase leads, the latest first. */
export const purchaseLeads = defineRecords((world): PurchaseLead[] =>
  Array.from({ length: 24 }, (_, index) =>
    createSampleRecord(world, index, 'CX', getSampleStatus(index), {
      ...getStoreAndFollower(world, getSampleStoreId(world, index)),
      ...toModelChoice(series[(index * 3) % 20]!, years[2 + (index % 5)]!),
      id: index + 1,
      source: String(1001 + (index % 6)),
      commission: index % 3 ? 500 : 0,
      customerInfo: { ...world.get(sampleCustomers)[index % 18]! },
      intentionLevel: 'HABC'[index % 4],
      carType: 1,
      mileage: 30000 + index * 1700,
      licensingDate: `${years[2 + (index % 5)]}-0${1 + (index % 9)}-15`,
      carBodyColor: String(301 + (index % 7)),
      expectedPrice: 80000 + index * 5000,
      remark: '',
    }),
  ),
)

/** All sales leads, the latest first. */
export const saleLeads = defineRecords((world): SaleLead[] =>
  Array.from({ length: 24 }, (_, index) => {
    // Steps of 7 through 60 cars give each of the 24 leads a different car, because 7 and 60 have
    // no common divisor: index 8 takes position 56, index 9 position 3. Index 17 reaches position
    // 59, so with fewer than 60 cars, reading `id` would throw.
    const attentionCarIdList = [world.get(cars)[(index * 7) % 60]!.id]
    return createSampleRecord(world, index, 'SX', getSampleStatus(index), {
      ...getStoreAndFollower(world, getSampleStoreId(world, index)),
      id: index + 1,
      source: String(1001 + (index % 6)),
      customerInfo: { ...world.get(sampleCustomers)[(index * 5) % 18]! },
      intentionLevel: 'HABC'[index % 4],
      budgetBegin: 100000,
      budgetEnd: 200000 + index * 5000,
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
