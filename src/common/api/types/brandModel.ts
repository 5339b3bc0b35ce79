import type { Id } from './common'

export interface BrandGroup {
  /** The initial. */
  groupName: string
  imgUrl?: string
  sortId?: number
  values: { id: Id; name: string; [field: string]: unknown }[]
}

/** A model as every brand picker answers it and forms hold it; a part that was typed by hand has no id. */
export interface BrandModelChoice {
  brandId: Id
  brandName: string
  seriesId: Id
  seriesName: string
  year: string
  modelId: Id
  modelName: string
}
