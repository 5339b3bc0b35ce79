import type { BrandModelChoice } from './brandModel'
import type { CarPhoto, CarVideo } from './carManage'
import type { FormNumber, CodeOf, Id, PageQuery, Area } from './common'
import type { CarFields } from './orderManage'

/** The status of a car in the auction. With the status `warning`, lists show the text of the server in red. */
export const AuctionStatus = { unsold: 2, warning: 3, sold: 4, bidWon: 7 } as const
export type AuctionStatus = CodeOf<typeof AuctionStatus>

export const AuctionMode = { normal: 1, fixedPriceAtNight: 2 } as const

/** A car in a list of auctions. */
export interface AuctionRow extends Omit<CarFields, 'vin'> {
  id: Id
  storeName?: string
  /** Number of the car, such as "HY10001". */
  vehicleCode?: string
  /** One of the codes in `AuctionStatus`. */
  auctionStatus: number
  auctionStatusName?: string
  /** Starting price in 万. In the detail record it is in 元. */
  startingPrice?: number | null
  /** When the car was sent to the auction. */
  sendTime?: string
  sendUserName?: string
  /** Columns of the view that replace fields of the row with the same name. */
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
}

/** An auction on the to-do screen. */
export interface AuctionTask {
  id: Id
  vehicleName?: string
  firstImage?: string
  plate?: string
  registrationDate?: string
  /** Number of the car, such as "HY10001". */
  vehicleNumber?: string
  storeName?: string
  auctionStatusName?: string
  /** Starting price in 万. */
  startingPrice?: number | null
  /** When the car was sent to the auction. */
  sendTime?: string
  sendUser?: string
}

/** A car in the auction. Prices are in 元. */
export interface AuctionEntry extends CarFields {
  id: Id
  vehicleId: Id
  storeName?: string
  auctionStatusName?: string
  startingPrice?: number | null
  reservePrice?: number | null
  /** The highest bid. */
  auctionMaxPrice?: number | null
  /** The price for which the car was sold. */
  auctionCurPrice?: number | null
  auctionCommission?: number | null
  /** Sum of the price and the commission. */
  combinedPrice?: number | null
  /** When the car was sent to the auction. */
  sendTime?: string
  endTime?: string
  /** When a staff member has entered the result of the auction. */
  auctionDealTime?: string
  /** The buyer of the car. */
  customerName?: string
  customerPhone?: string
  customerWxNumber?: string
  /** Who pays for the sold car. 1: a dealer, 2: the auction platform, null: not known yet. */
  paymentStatus?: number | null
  /** URL of the payment receipt, which can be a PDF file. */
  bankReceiptUrl?: string
  /** The state of the paperwork (办证). */
  accreditationStatusName?: string
  /** The next three URLs open web pages about the paperwork and the pick-up of the car. */
  accreditationDetailsUrl?: string
  accreditationAuditUrl?: string
  pickUpAssignmentEditUrl?: string
  /** If the car stays unsold, it is offered for its reserve price as a fixed price. */
  isAuctionFailToBuyOut?: boolean | number
  isReservePriceModifiable?: boolean | number
  perms?: string[]
}

/**
 * The form that sends a car to the auction. It is sent completely, including the fields that the form doesn't show.
 * Amounts are in 元, the mileage is in km.
 */
export interface AuctionForm extends Area, Partial<BrandModelChoice> {
  vehicleId: Id
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  otherImgList: CarPhoto[]
  imageDeleteIds: Id[]
  video: CarVideo
  /** One of the codes in `AuctionMode`. */
  auctionMode: number
  isAuctionFailToBuyOut: number
  auctionSessionID: Id
  vin: string
  plate: string
  plateProvinceId?: Id
  plateProvinceName?: string
  plateCityId?: Id
  plateCityName?: string
  isRestrictedCity?: number
  registrationDate?: string
  natureOfuse?: Id
  isUsedToRent?: number | null
  drivenDistance?: FormNumber
  exteriorColorId?: Id
  carTypeId?: Id
  emissionStd?: Id
  njValidityPeriod?: string
  jqxValidityPeriod?: string
  syxValidityPeriod?: string
  purchaseTax?: Id
  certificateStatus?: Id
  certificateChangeRecordList?: Id[]
  transfersCount?: FormNumber
  violationDeduction?: FormNumber
  violationFine?: FormNumber
  productionDate?: string
  busType?: Id | null
  scrapDate?: string
  isChangeStopwatch?: number | null
  ownersType?: Id
  chairColor?: Id
  keyCount?: FormNumber
  isHaveTools?: Id
  isHaveUseIllustrate?: number | null
  isMaintenanceStrategy?: number | null
  detailAddress?: string
  storeName?: string
  remark?: string
  certificateDescription?: string
  transferFee?: FormNumber | null
  transferFileFee?: FormNumber | null
  transferDeposit?: FormNumber | null
  /** Whether the user must choose an auction session. */
  isSessionRequired?: boolean | number
  /** Whether the video of the car was rejected. */
  isVideoBlocked?: boolean | number
  /** The following fields define which parts of the form are shown, and which of them the user can change. */
  isShowAuctionMode?: boolean | number
  isAuctionFailToBuyOutShow?: boolean | number
  isFeeShow?: boolean | number
  isFeeEdit?: boolean | number
  isDepositShow?: boolean | number
  isDepositEdit?: boolean | number
}

export interface AuctionSession {
  auctionSessionID: Id
  auctionSessionName: string
  startTime?: string
  endTime?: string
}

/** Created each time that a car is sent to the auction. */
export interface AuctionRecord {
  id: Id
  auctionStatus: number
  auctionStatusName?: string
  sendTime?: string
  sendUserName?: string
  /** Reserve price in 元. */
  reservePrice?: number | null
  /** The reason why the auction platform has rejected the car. */
  rejectRemark?: string
  isHavePriceRecord?: boolean | number
  perms?: string[]
}

/** Amounts are in 元. */
export interface Bid {
  /** The dealer who has made the bid. */
  dealerName?: string
  dealerMobile?: string
  bidTime?: string
  /** 0: open bid, 1: sealed bid. */
  isAnPai: number
  bidPrice: number
  commission: number
  /** Sum of the bid and the commission. */
  handPrice: number
}

export interface AuctionOperation {
  id: Id
  auctionStatus: Exclude<AuctionStatus, typeof AuctionStatus.warning>
  reservePrice?: Id
}

/** The pick-up of a sold car: the buyer's payments, and the person who is allowed to take the car. */
export interface PickUp {
  vehicleId: Id
  vehicleName?: string
  firstImage?: string
  vin?: string
  plate?: string
  storeName?: string
  /** When the car was sent to the auction. */
  sendTime?: string
  auctionSessionEndTime?: string
  /** Price in 元. */
  sellingPrice?: number
  /** Commission in 元. */
  auctionCommission?: number
  /** 1 if the buyer has paid the price and the commission. */
  isCc: number
  /** 1 if the buyer has paid the fee of the auction platform. */
  isSc: number
  detail: CarBuyer
  perms?: string[]
}

/** The buyer of a car that is picked up (提车). The `dealer…` fields also describe the buyer. */
export interface CarBuyer {
  /** One of the codes in `CustomerType`. */
  dealerType: number
  /** Name of the person or company. */
  dealerName?: string
  /** Credit code of the company. */
  businessLicence?: string
  /** The person who represents the company. */
  userTrueName?: string
  mobile?: string
  /** Number of the identity card. */
  idNum?: string
  /** Photos of the person's identity card. */
  dealerZjImgList?: string[]
  /** Whether another person picks up the car for the buyer. `wtInfo` describes this person. */
  isHelpCar?: boolean | number
  wtInfo?: { helpCarName: string; helpCarMobile: string; zjImgList?: string[] }
}

/** The paperwork for a car that was sold by auction. */
export interface PaperworkTask extends Omit<CarFields, 'drivenDistance'> {
  storeName?: string
  /** When the car was sent to the auction. */
  sendTime?: string
  isShowPickUpEdit?: boolean
  /** The server only returns it for the to-do screen. */
  accreditationStatusName?: string
  /** Only on the to-do screen. */
  gavelryAuctionId?: Id
  /** The following fields are only in the list of all paperwork. */
  statusName?: string
  /** URL of the web page about the paperwork. */
  accreditationDetailsUrl?: string
  /** URL of the web form for the pick-up of the car. */
  pickUpAssignmentEditUrl?: string
}

export interface PaperworkTaskQuery extends PageQuery {
  keywords?: string
  status?: Id | null
  storeId?: Id
}
