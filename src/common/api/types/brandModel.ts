import type { Id } from './common'

export interface BrandGroup {
  /** First letter of the brand names in this group. */
  groupName: string
  imgUrl?: string
  sortId?: number
  values: { id: Id; name: string }[]
}

/** The car model that the user has chosen in a brand picker. Parts that the user has typed instead have no id. */
export interface BrandModelChoice {
  brandId: Id
  brandName: string
  seriesId: Id
  seriesName: string
  year: string
  modelId: Id
  modelName: string
}
