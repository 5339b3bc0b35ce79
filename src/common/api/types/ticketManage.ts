import type { Id } from '@/store'
import type { CarPhoto, ChosenConfigs } from './carManage'
import type { Amount, FollowedRecord, OpenRecord } from './common'
import type { CustomerInfo } from './customerManage'

export interface TicketRow extends OpenRecord {
  id: Id
  /** From 3 on nothing more is planned; 4 is closed. */
  status: number
  carImageUrl?: string
  isConsignment?: boolean | number
  /** 1 valued, at `valuationPrice` 万. */
  valuationStatus?: number
  valuationPrice?: number
  quotationStatus?: boolean | number
  overdueDays?: number | null
}

/** A valuation work order. */
export interface Ticket extends FollowedRecord {
  /** 4 and 5 are closed. */
  status: number
  customerId?: Id
  purchaseLeadId?: Id
  vehicleId?: Id
  isConsignment?: number
  /** 1 once the data of the car is complete. */
  infoCompletionStatus?: number
  /** "1,2,3,4,5,6,7" once all areas are inspected. */
  assessDetectionStatus?: string
  showValuatedTip?: boolean
  /** 1 valued, at `valuationPrice` 元. */
  valuationStatus?: number
  valuationPrice?: number
  /** 1 quoted, at `quotationPrice` 万. */
  quotationStatus?: number
  quotationPrice?: number
  carImageList?: string[]
  checkConfigs?: ChosenConfigs[]
  certificateChangeRecordList?: string[]
}

/** The form of a work order; saved whole, with the fields that no control shows. */
export interface TicketForm extends OpenRecord {
  id?: Id
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  otherImgList: CarPhoto[]
  imageDeleteIds: Id[]
  customerInfo: CustomerInfo
}

/** A dealer's offer, in 万. */
export interface Inquiry {
  bidder: string
  avatarUrl?: string
  bidPrice: number
  phoneNumber: string
  quotationTime: string
  createUser: string
  createTime: string
}

export interface Valuation {
  remark: string
  createUser: string
  createTime: string
  avatarUrl?: string
}

export interface ValuationForm {
  ticketId: Id
  /** 1 a valuation, 2 a purchase price. */
  type: Id
  /** In 元. */
  valuationPrice: Amount
  remark: string
}

/** An offer to the owner, in 万. */
export interface TicketQuotation {
  quotationPrice: number
  validityPeriod: string
  highlightConfigList?: string[]
  remark: string
  createUser: string
  createTime: string
}

export interface TicketQuotationForm {
  ticketId: Id
  /** In 元. */
  quotationPrice: Amount
  validityPeriod: string
  highlightConfigs: string[]
  remark: string
}

export interface ConsignmentForm {
  id: Id
  /** In 元. */
  consignmentPrice: Amount
  beginDate: string
  remark: string
}
