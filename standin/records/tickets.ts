import dayjs from 'dayjs'
import { LeadStatus } from '@/common/api/types/clueManage'
import {
  ValuationType,
  type Inquiry,
  type TicketForm,
  type TicketQuotation,
  type Valuation,
} from '@/common/api/types/ticketManage'
import { defineRecords, type World } from '../world'
import { cars } from './cars'
import { sampleCustomers } from './customers'
import {
  getStoreAndFollower,
  createSampleRecord,
  getSampleStatus,
  getSampleStoreId,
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
  isValuationRequested?: boolean
  /** `type` is one of the codes in `ValuationType`. */
  valuations?: (Valuation & { type: number })[]
  quotations?: TicketQuotation[]
  inquiries?: Inquiry[]
}

/** Returns the car for a sample ticket or purchase order: like a stock car, but with a different VIN. */
export function createOfferedCar(world: World, index: number) {
  const { form } = world.get(cars)[index]!
  return {
    brandId: form.brandId,
    brandName: form.brandName,
    seriesId: form.seriesId,
    seriesName: form.seriesName,
    year: form.year,
    modelId: form.modelId,
    modelName: form.modelName,
    plate: form.plate,
    plateProvinceId: form.plateProvinceId,
    plateProvinceName: form.plateProvinceName,
    plateCityId: form.plateCityId,
    plateCityName: form.plateCityName,
    registrationDate: form.registrationDate,
    vin: `${form.vin.slice(0, 11)}${String(300000 + index * 137)}`,
    drivenDistance: Number(form.drivenDistance) + 900,
    exteriorColorId: form.exteriorColorId,
    emissionStd: form.emissionStd,
    natureOfuse: form.natureOfuse,
  }
}

/** All tickets, the latest first. */
export const tickets = defineRecords((world): Ticket[] =>
  Array.from({ length: 22 }, (_, index) => createSampleTicket(world, index)),
)

/** Creates a sample ticket. Its index determines whether it has a valuation and a quotation. A deal always has both. */
function createSampleTicket(world: World, index: number): Ticket {
  const status = getSampleStatus(index)
  const purchasePrice = Number(world.get(cars)[index]!.form.purchasePrice)
  const price = Math.round(purchasePrice / 1000) * 1000
  const quotationPrice = price + 2000
  const form = createSampleForm(world, index, price)
  const record = createSampleRecord(world, index, 'PG', status, form)
  const { creator: createUser, createTime } = record
  const valuation = {
    type: ValuationType.valuation,
    remark: `<b>采购定价：${price}元</b><br>车况良好`,
    createUser,
    createTime,
  }
  const quotation = {
    quotationPrice: quotationPrice / 10000,
    validityPeriod: dayjs().add(7, 'day').format('YYYY-MM-DD'),
    highlightConfigList: ['全景天窗', '真皮座椅'],
    remark: '手续齐全可当天付款',
    createUser,
    createTime,
  }
  const isDeal = status === LeadStatus.deal
  const isValued = index % 3 > 0 || isDeal
  const isQuoted = index % 3 > 1 || isDeal
  return {
    ...record,
    inspected: isValued ? [...'1234567'] : [],
    valuationPrice: isValued ? price : undefined,
    valuations: isValued ? [valuation] : [],
    quotationPrice: isQuoted ? quotationPrice : undefined,
    quotations: isQuoted ? [quotation] : [],
    isConsignment: 0,
  }
}

/** Creates the form of a sample ticket. `price` is the purchase price of its car, rounded to 1,000 元. */
function createSampleForm(world: World, index: number, price: number): TicketForm {
  const { form: carForm } = world.get(cars)[index]!
  const customer = world.get(sampleCustomers)[(index * 7) % 18]!
  const storeAndFollower = getStoreAndFollower(world, getSampleStoreId(world, index))
  return {
    ...storeAndFollower,
    ...createOfferedCar(world, index),
    id: index + 1,
    carImgList: carForm.carImgList,
    licenseImgList: carForm.licenseImgList,
    otherImgList: [],
    imageDeleteIds: [],
    customerInfo: { ...customer },
    customerPhone: customer.phone,
    mentalPrice: price + 6000,
    sourceStoreId: storeAndFollower.storeId,
    sourceStoreName: storeAndFollower.storeName,
    sourceCode: '1001',
    isEverRented: 0,
    productionDate: dayjs(carForm.registrationDate).subtract(70, 'day').format('YYYY-MM-DD'),
    njValidityPeriod: carForm.njValidityPeriod,
    jqxValidityPeriod: carForm.jqxValidityPeriod,
    purchaseTaxStatus: carForm.purchaseTax,
    certificateStatus: carForm.certificateStatus,
    valuationTime: today(),
    certificateChangeRecordList: ['1401'],
    remark: '',
  }
}
