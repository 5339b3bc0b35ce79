import type { SameModelStatistics } from '@/common/api/types/carManage'

/** A car as the guide price asks for it. Some openers name the province of its plate in a field of their own. */
export const toGuidePriceQuery = (
  car?: (Partial<SameModelStatistics> & { provinceName?: string }) | null,
) => ({
  brandId: car?.brandId,
  seriesId: car?.seriesId,
  modelId: car?.modelId,
  plateFirstDate: car?.registrationDate,
  provinceId: car?.plateProvinceId,
  provinceName: car?.provinceName || car?.plateProvinceName,
  areaId: car?.plateCityId,
  areaName: car?.plateCityName,
  runMiles: car?.drivenDistance,
})
