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

/** A valuation work order; prices in 元. */
export interface Ticket extends FollowedUpRecord<TicketForm> {
  purchaseLeadId?: number
  /** The areas of the car that were inspected, "1" to "7", and what was found. */
  inspected: string[]
  valuationPrice?: number
  quotationPrice?: number
  isConsignment: 0 | 1
  purchaseOrderId?: number
  /** A valuation was asked for, and not yet given or refused. */
  isValuationAsked?: boolean
  /** 1 asked for, 2 given. */
  valuations?: (Valuation & { type: number })[]
  quotations?: TicketQuotation[]
  inquiries?: Inquiry[]
}

/** A car as the forms of work orders and purchase orders describe it: that of a stock car, under another number. */
export function getOfferedCar(world: World, at: number) {
  const { form } = world.get(cars)[at]!
  const { brandId, brandName, seriesId, seriesName, year, modelId, modelName, ...car } = form
  const { plate, plateProvinceId, plateProvinceName, plateCityId, plateCityName, registrationDate } = car
  return {
    ...{ brandId, brandName, seriesId, seriesName, year, modelId, modelName },
    ...{ plate, plateProvinceId, plateProvinceName, plateCityId, plateCityName, registrationDate },
    vin: `${form.vin.slice(0, 11)}${String(300000 + at * 137)}`,
    drivenDistance: Number(form.drivenDistance) + 900,
    exteriorColorId: form.exteriorColorId,
    emissionStd: form.emissionStd,
    natureOfuse: form.natureOfuse,
  }
}

export const tickets = defineRecords((world): Ticket[] =>
  Array.from({ length: 22 }, (_, at) => {
    const status = getInitialStatus(at)
    const { form } = world.get(cars)[at]!
    const price = Math.round(Number(form.purchasePrice) / 1000) * 1000
    const kept = getStoreAndFollower(world, getInitialStoreId(world, at))
    const followed = createInitialRecord<TicketForm>(world, at, 'PG', status, {
      ...kept,
      ...getOfferedCar(world, at),
      id: at + 1,
      carImgList: form.carImgList,
      licenseImgList: form.licenseImgList,
      otherImgList: [],
      imageDeleteIds: [],
      customerInfo: { ...world.get(initialCustomers)[(at * 7) % 18]! },
      customerPhone: world.get(initialCustomers)[(at * 7) % 18]!.phone,
      mentalPrice: price + 6000,
      sourceStoreId: kept.storeId,
      sourceStoreName: kept.storeName,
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
    const isValued = at % 3 > 0 || status === 3
    const isQuoted = at % 3 > 1 || status === 3
    const { creator: createUser, createTime } = followed
    return {
      ...followed,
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
