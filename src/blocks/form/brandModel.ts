/*
 * Types the event that carries a picked car model, and provides the blank model and the field list
 * for copying one into a form.
 */
import type { BrandModelChoice } from '@/common/api/types/brandModel'

export type { BrandModelChoice }

declare module '@/runtime' {
  interface AppEvents {
    selectBrandModel: [choice: BrandModelChoice]
  }
}

export const emptyCarModel: BrandModelChoice = {
  brandId: '',
  brandName: '',
  seriesId: '',
  seriesName: '',
  year: '',
  modelId: '',
  modelName: '',
}

export const carModelFields = [
  'brandId',
  'brandName',
  'seriesId',
  'seriesName',
  'year',
  'modelId',
  'modelName',
] as const
