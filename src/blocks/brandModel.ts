import type { Id } from '@/store'

/** A model as every brand picker answers it; a part that was typed by hand has no id. */
export interface BrandModelChoice {
  brandId: Id
  brandName: string
  seriesId: Id
  seriesName: string
  year: string
  modelId: Id
  modelName: string
}

declare module '@/runtime' {
  interface AppEvents {
    selectBrandModel: [choice: BrandModelChoice]
  }
}

export const modelFields = [
  'brandId',
  'brandName',
  'seriesId',
  'seriesName',
  'year',
  'modelId',
  'modelName',
] as const
