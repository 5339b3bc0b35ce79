import type { SameModelStatistics } from '@/common/api/types/carManage'

/**
 * Converts a car to the parameters of the guide price page. Depending on the screen, the province of the license plate
 * is in `provinceName` or in `plateProvinceName`.
 */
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
