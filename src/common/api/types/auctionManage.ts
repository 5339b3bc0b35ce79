import type { CarPhoto, CarVideo } from './carManage'
import type { FormNumber, CodeOf, Id, ExtensibleRecord, PageQuery, Area } from './common'

/** The status of a car in the auction. With the status `warning`, lists show the text of the server in red. */
export const AuctionStatus = { unsold: 2, warning: 3, sold: 4, bidWon: 7 } as const
export type AuctionStatus = CodeOf<typeof AuctionStatus>

export const AuctionMode = { normal: 1, fixedPriceAtNight: 2 } as const

export interface AuctionRow extends ExtensibleRecord {
  id: Id
  firstImage?: string
  /** One of the codes in `AuctionStatus`. */
  auctionStatus: number
  /** Starting price in 万. In the detail record it is in 元. */
  startingPrice?: number | null
  /** Columns of the view that replace fields of the row with the same name. */
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
}

/** A car in the auction. Prices are in 元. */
export interface AuctionEntry extends ExtensibleRecord {
  id: Id
  vehicleId: Id
  firstImage?: string
  auctionStatusName?: string
  startingPrice?: number | null
  reservePrice?: number | null
  customerPhone?: string
  customerWxNumber?: string
  /** Who pays for the sold car. 1: a dealer, 2: the auction platform, null: not known yet. */
  paymentStatus?: number | null
  /** URL of the payment receipt, which can be a PDF file. */
  bankReceiptUrl?: string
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
 */
export interface AuctionForm extends Area, ExtensibleRecord {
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
  brandName?: string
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
export interface AuctionRecord extends ExtensibleRecord {
  id: Id
  auctionStatus: number
  auctionStatusName?: string
  sendUserName?: string
  reservePrice?: number | null
  isHavePriceRecord?: boolean | number
  perms?: string[]
}

/** Amounts are in 元. */
export interface Bid extends ExtensibleRecord {
  /** 0: open bid, 1: sealed bid. */
  isAnPai: number
  bidPrice: number
  commission: number
  handPrice: number
}

export interface AuctionOperation {
  id: Id
  auctionStatus: Exclude<AuctionStatus, typeof AuctionStatus.warning>
  reservePrice?: Id
}

/** The pick-up of a sold car: the buyer's payments, and the person who is allowed to take the car. */
export interface PickUp extends ExtensibleRecord {
  vehicleId: Id
  firstImage?: string
  /** 1 if the buyer has paid the price and the commission. */
  isCc: number
  /** 1 if the buyer has paid the fee of the auction platform. */
  isSc: number
  detail: ExtensibleRecord & {
    /** One of the codes in `CustomerType`. */
    dealerType: number
    dealerZjImgList?: string[]
    isHelpCar?: boolean | number
    wtInfo?: { helpCarName: string; helpCarMobile: string; zjImgList?: string[] }
  }
  perms?: string[]
}

export interface PaperworkTask extends ExtensibleRecord {
  isShowPickUpEdit?: boolean
  firstImage?: string
  gavelryAuctionId?: Id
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
