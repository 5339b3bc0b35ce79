import type { Id } from '@/store'
import type { CarPhoto, CarVideo } from './carManage'
import type { OpenRecord, PageQuery, Place } from './common'

export interface AuctionRow extends OpenRecord {
  id: Id
  /** 3 is a warning. */
  auctionStatus: number
  /** The columns of the view, to be laid over the row. */
  fixedDataList?: { fieldName: string; fieldValue: unknown }[]
}

/** A car in the auction. Prices are in 元. */
export interface AuctionEntry extends OpenRecord {
  id: Id
  vehicleId: Id
  startingPrice?: number | null
  reservePrice?: number | null
  /** 1 by the dealer, 2 through the platform, null when not yet known. */
  paymentStatus?: number | null
  /** After a failure the car goes on at a fixed price, its reserve price. */
  isAuctionFailToBuyOut?: boolean | number
  isReservePriceModifiable?: boolean | number
  perms?: string[]
}

/** The form that sends a car to the auction; sent whole, with the fields that no control shows. */
export interface AuctionForm extends Place, OpenRecord {
  vehicleId: Id
  carImgList: CarPhoto[]
  licenseImgList: CarPhoto[]
  otherImgList: CarPhoto[]
  imageDeleteIds: Id[]
  video: CarVideo
  /** 1 a normal auction, 2 a fixed price at night. */
  auctionMode: number
  isAuctionFailToBuyOut: number
  auctionSessionID: Id
}

export interface AuctionSession {
  auctionSessionID: Id
  auctionSessionName: string
  startTime?: string
  endTime?: string
}

/** One time that a car was sent to the auction. */
export interface SendOutRecord extends OpenRecord {
  id: Id
  auctionStatus: number
  reservePrice?: number | null
  isHavePriceRecord?: boolean | number
  perms?: string[]
}

/** A bid, in 元. */
export interface Bid extends OpenRecord {
  /** 0 an open bid, 1 a sealed one. */
  isAnPai: number
  bidPrice: number
  commission: number
  handPrice: number
}

export interface AuctionOperation {
  id: Id
  /** 2 unsold, 4 sold, 7 bid won. */
  auctionStatus: 2 | 4 | 7
  reservePrice?: Id
}

/** Who may collect a sold car. */
export interface PickUp extends OpenRecord {
  vehicleId: Id
  /** 1 once the price and the commission have come in; `isSc` the same for the platform's fee. */
  isCc: number
  isSc: number
  detail: OpenRecord & {
    /** 1 a person, 2 a company. */
    dealerType: number
    dealerZjImgList?: string[]
    isHelpCar?: boolean | number
    wtInfo?: { helpCarName: string; helpCarMobile: string; zjImgList?: string[] }
  }
  perms?: string[]
}

export interface CertificateTask extends OpenRecord {
  isShowPickUpEdit?: boolean
  firstImage?: string
  gavelryAuctionId?: Id
  /** Web pages: of the papers, and of the form with which the car is handed over. */
  accreditationDetailsUrl?: string
  pickUpAssignmentEditUrl?: string
}

export interface CertificateTaskQuery extends PageQuery {
  keywords?: string
  status?: Id | null
  storeId?: Id
}
