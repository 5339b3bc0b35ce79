import type { Id } from '@/store'
import type { BrandModelChoice } from './brandModel'
import type { CarListRow } from './carManage'
import type { Amount, FollowedRecord, OpenRecord, PageQuery, ScopeQuery } from './common'
import type { CustomerInfo } from './customerManage'

export interface ClueRow extends OpenRecord {
  id: Id
  /** 1 and 2 open, 3 to 5 closed. */
  status: number
  isImportant?: boolean | number
  avatarUrl?: string
  customerName?: string
  customerPhoneNumber?: string
  overdueDays?: number | null
}

/** A purchase lead. */
export interface Clue extends FollowedRecord {
  purchaseLeadSn?: string
  customerInfo?: CustomerInfo | null
  sourceName?: string
  provider?: string
  /** In 元. */
  commission?: number | null
  carTypeName?: string
  brandModel?: string
  mileage?: number | null
  plateNumber?: string
  licensingDate?: string
  carBodyColor?: string
  carBodyName?: string
  /** In 万. */
  expectedPrice?: number | null
}

export interface SaleClue extends Clue {
  customerId?: Id
  attentionCarList?: CarListRow[]
  carBodyColorList?: { color?: string; name: string }[]
  focusPointList?: string[]
  mileageList?: string[]
  gearboxList?: string[]
  emissionStandardList?: string[]
}

/** The form of a purchase lead; saved whole, and updating the lead that its `id` names. */
export interface ClueForm extends OpenRecord, Partial<BrandModelChoice> {
  id?: Id
  source?: Id
  provider?: string
  regionId?: Id
  regionName?: string
  storeId?: Id
  storeName?: string
  followerId?: Id
  follower?: string
  commission?: Amount
  customerInfo: CustomerInfo
  intentionLevel?: Id
  /** What is offered. */
  carType?: Id
  mileage?: Amount
  plateNumber?: string
  licensingDate?: string
  carBodyType?: Id
  carBodyColor?: Id
  expectedPrice?: Amount
  remark?: string
}

/** The same for a sales lead. Code "999" in a list of wishes is any. */
export interface SaleClueForm extends ClueForm {
  attentionCarList: CarListRow[]
  attentionCarIdList: Id[]
}

/** The filter of the picker for stock cars; empty fields don't restrict. */
export interface StockCarQuery extends ScopeQuery, PageQuery, OpenRecord {
  /** 1 cars that a customer is interested in, 2 the car of a deal. */
  type: Id
  /** 1 the usual order, 2 by price, 3 by age, 4 by mileage; `orderBy` is the direction. */
  orderName?: number
  orderBy?: 'asc' | 'desc'
}
