import dayjs from 'dayjs'
import type { Quotation } from '@/common/api/types/carManage'
import { ApiError, type ApiCall } from '../api'
import { defineRecords, type World } from '../world'
import { cars, CarSaleStatus, type Car } from './cars'
import { sampleCustomers } from './customers'
import { getStoreFollower } from './followedUpRecords'
import { getGuidePrice } from './models'

/** All quotations of stock cars, the latest first. */
export const quotations = defineRecords((world): Quotation[] =>
  world
    .get(cars)
    .filter(car => car.putOnStatus && car.saleStatus === CarSaleStatus.unsold)
    .slice(0, 5)
    .map((car, index) => createSampleQuotation(world, car, index)),
)

/**
 * Creates a sample quotation: the price of a stock car for one customer, and what the customer pays in addition. Each
 * quotation belongs to a different customer.
 */
function createSampleQuotation(world: World, car: Car, index: number): Quotation {
  const customer = world.get(sampleCustomers)[12 + index]!
  const { suggestedSellingPrice = 0, specialLoanPrice = 0 } = car.pricings[0]!
  const { storeId, storeName, modelId } = car.form
  const createdAt = dayjs()
    .subtract(index * 4 + 1, 'day')
    .hour(9)
    .minute(12 + index)
  const serviceFee = 1200
  const insuranceAmount = 4300
  const additionalCosts = serviceFee + insuranceAmount
  return {
    id: index + 1,
    code: `BJ${createdAt.format('YYMMDD')}00${index + 1}`,
    vehicleId: car.id,
    quotationDate: createdAt.format('YYYY/MM/DD HH:mm:00'),
    validDays: 3,
    customerId: customer.id,
    customerName: customer.name,
    customerPhone: customer.phone,
    leadSource: String(1001 + index),
    newCarGuidePrice: (getGuidePrice(modelId) ?? 0) * 10000,
    vehiclePrice: suggestedSellingPrice,
    comprehensiveServiceFee: serviceFee,
    loanPurchasePrice: specialLoanPrice,
    insuranceAmount,
    insuranceList: [
      { name: '交强险', type: '1' },
      { name: '第三者责任险', type: '3', model: 'number', typeVal: '200' },
    ],
    totalPayment: suggestedSellingPrice + additionalCosts,
    mortgageDownPayment: additionalCosts,
    creator: getStoreFollower(world, Number(storeId)).nickname,
    storeName,
  }
}

export function getQuotation({ world }: ApiCall, id: unknown): Quotation {
  const quotation = world.get(quotations).find(it => it.id === Number(id))
  if (!quotation) throw new ApiError('A0400', '报价单不存在')
  return quotation
}
