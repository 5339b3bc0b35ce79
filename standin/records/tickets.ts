import dayjs from 'dayjs'
import type { Inquiry, TicketForm, TicketQuotation, Valuation } from '@/common/api/types/ticketManage'
import { defineRecords, type World } from '../world'
import { cars } from './cars'
import { initialCustomers } from './customers'
import {
  getStoreAndFollower,
  createInitialRecord,
  getInitialStatus,
  getInitialStoreId,
  type FollowedUpRecord,
} from './followedUpRecords'
import { today } from './log'

/** A ticket: a car that the dealer may buy. Prices are in 元. */
export interface Ticket extends FollowedUpRecord<TicketForm> {
  purchaseLeadId?: number
  /** Ids of the areas of the car that have been inspected, "1" to "7". */
  inspected: string[]
  valuationPrice?: number
  quotationPrice?: number
  isConsignment: 0 | 1
  purchaseOrderId?: number
  /** Whether a valuation has been requested, but neither made nor rejected yet. */
  isValuationAsked?: boolean
  /** Type 1 is a valuation request, type 2 a valuation. */
  valuations?: (Valuation & { type: number })[]
  quotations?: TicketQuotation[]
  inquiries?: Inquiry[]
}

/**
 * Returns the data of a car for the form of an initial ticket or purchase order. It is similar to a stock car, but has
 * a different VIN.
 */
export function createOfferedCar(world: World, index: number) {
  const { form } = world.get(cars)[index]!
  const { brandId, brandName, seriesId, seriesName, year, modelId, modelName, ...car } = form
  const { plate, plateProvinceId, plateProvinceName, plateCityId, plateCityName, registrationDate } = car
  return {
    ...{ brandId, brandName, seriesId, seriesName, year, modelId, modelName },
    ...{ plate, plateProvinceId, plateProvinceName, plateCityId, plateCityName, registrationDate },
    vin: `${form.vin.slice(0, 11)}${String(300000 + index * 137)}`,
    drivenDistance: Number(form.drivenDistance) + 900,
    exteriorColorId: form.exteriorColorId,
    emissionStd: form.emissionStd,
    natureOfuse: form.natureOfuse,
  }
}

/** All tickets, the latest first. */
export const tickets = defineRecords((world): Ticket[] =>
  Array.from({ length: 22 }, (_, index) => {
    const status = getInitialStatus(index)
    const { form } = world.get(cars)[index]!
    const price = Math.round(Number(form.purchasePrice) / 1000) * 1000
    const storeAndFollower = getStoreAndFollower(world, getInitialStoreId(world, index))
    const record = createInitialRecord<TicketForm>(world, index, 'PG', status, {
      ...storeAndFollower,
      ...createOfferedCar(world, index),
      id: index + 1,
      carImgList: form.carImgList,
      licenseImgList: form.licenseImgList,
      otherImgList: [],
      imageDeleteIds: [],
      customerInfo: { ...world.get(initialCustomers)[(index * 7) % 18]! },
      customerPhone: world.get(initialCustomers)[(index * 7) % 18]!.phone,
      mentalPrice: price + 6000,
      sourceStoreId: storeAndFollower.storeId,
      sourceStoreName: storeAndFollower.storeName,
      sourceCode: '1001',
      isEverRented: 0,
      productionDate: dayjs(form.registrationDate).subtract(70, 'day').format('YYYY-MM-DD'),
      njValidityPeriod: form.njValidityPeriod,
      jqxValidityPeriod: form.jqxValidityPeriod,
      purchaseTaxStatus: form.purchaseTax,
      certificateStatus: form.certificateStatus,
      valuationTime: today(),
      certificateChangeRecordList: ['1401'],
      remark: '',
    })
    const isValued = index % 3 > 0 || status === 3
    const isQuoted = index % 3 > 1 || status === 3
    const { creator: createUser, createTime } = record
    return {
      ...record,
      inspected: isValued ? [...'1234567'] : [],
      valuationPrice: isValued ? price : undefined,
      valuations: isValued
        ? [{ type: 2, remark: `<b>采购定价：${price}元</b><br>车况良好`, createUser, createTime }]
        : [],
      quotationPrice: isQuoted ? price + 2000 : undefined,
      quotations: isQuoted
        ? [
            {
              quotationPrice: (price + 2000) / 10000,
              validityPeriod: dayjs().add(7, 'day').format('YYYY-MM-DD'),
              highlightConfigList: ['全景天窗', '真皮座椅'],
              ...{ remark: '手续齐全可当天付款', createUser, createTime },
            },
          ]
        : [],
      isConsignment: 0,
    }
  }),
)
