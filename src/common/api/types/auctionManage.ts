import type { CarPhoto, CarVideo } from './carManage'
import type { FormNumber, CodeOf, Id, ExtensibleRecord, PageQuery, Area } from './common'

/** Lists highlight `warning` in red; the server sends the text for it. */
export const AuctionStatus = { unsold: 2, warning: 3, sold: 4, bidWon: 7 } as const
export type AuctionStatus = CodeOf<typeof AuctionStatus>

export const AuctionMode = { normal: 1, fixedPriceAtNight: 2 } as const

export interface AuctionRow extends ExtensibleRecord {
  id: Id
  firstImage?: string
  /** An `AuctionStatus`. */
  auctionStatus: number
  /** In 万, unlike the prices of the entry itself. */
  startingPrice?: number | null
  /** The columns of the view, to be laid over the row. */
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
  /** 1 by the dealer, 2 through the platform, null when not yet known. */
  paymentStatus?: number | null
  /** Web pages: the receipt of the payment, which may be a PDF file, and those of the papers and the hand-over. */
  bankReceiptUrl?: string
  accreditationDetailsUrl?: string
  accreditationAuditUrl?: string
  pickUpAssignmentEditUrl?: string
  /** After a failure the car goes on at a fixed price, its reserve price. */
  isAuctionFailToBuyOut?: boolean | number
  isReservePriceModifiable?: boolean | number
  perms?: string[]
}

/** The form that sends a car to the auction; sent whole, with the fields that no control shows. */
export interface AuctionForm extends Area, ExtensibleRecord {
  vehicleId: Id
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  otherImgList: CarPhoto[]
  imageDeleteIds: Id[]
  video: CarVideo
  /** An `AuctionMode`. */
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
  /** The car must join one of the sessions. */
  isSessionRequired?: boolean | number
  /** Its video failed the review. */
  isVideoBlocked?: boolean | number
  /** What the form offers, and what of it may be changed. */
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

/** One time that a car was sent to the auction. */
export interface AuctionRecord extends ExtensibleRecord {
  id: Id
  auctionStatus: number
  auctionStatusName?: string
  sendUserName?: string
  reservePrice?: number | null
  isHavePriceRecord?: boolean | number
  perms?: string[]
}

/** A bid, in 元. */
export interface Bid extends ExtensibleRecord {
  /** 0 an open bid, 1 a sealed one. */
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

/** Who may collect a sold car. */
export interface PickUp extends ExtensibleRecord {
  vehicleId: Id
  firstImage?: string
  /** 1 once the price and the commission have come in; `isSc` the same for the platform's fee. */
  isCc: number
  isSc: number
  detail: ExtensibleRecord & {
    /** A `CustomerType`. */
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
  /** Web pages: of the papers, and of the form with which the car is handed over. */
  accreditationDetailsUrl?: string
  pickUpAssignmentEditUrl?: string
}

export interface PaperworkTaskQuery extends PageQuery {
  keywords?: string
  status?: Id | null
  storeId?: Id
}
