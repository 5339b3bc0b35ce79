import type { GuidePriceCar } from '@/common/api/types/carManage'

/**
 * Converts a car to the parameters of the screen with the guide price. The province of the license plate is in
 * `provinceName` or in `plateProvinceName`, depending on the record.
 */
export const toGuidePriceQuery = (car?: GuidePriceCar | null) => ({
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
