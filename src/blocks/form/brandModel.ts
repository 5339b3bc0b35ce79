import type { BrandModelChoice } from '@/common/api/types/brandModel'

export type { BrandModelChoice }

declare module '@/runtime' {
  interface AppEvents {
    selectBrandModel: [choice: BrandModelChoice]
  }
}

export const noModel: BrandModelChoice = {
  brandId: '',
  brandName: '',
  seriesId: '',
  seriesName: '',
  year: '',
  modelId: '',
  modelName: '',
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
