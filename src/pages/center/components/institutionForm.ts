/*
 * Names the fields that hold an institution's region, which the compiler checks against `Place`,
 * and sets how its logo is cropped and described to the user.
 */
import type { Place } from '@/common/api/types/common'
import type { PickOptions } from '@/host'

/** Where an institution keeps the parts of its region. */
export const region = {
  provinceCode: 'provinceId',
  provinceName: 'provinceName',
  cityCode: 'cityId',
  cityName: 'cityName',
  areaCode: 'areaId',
  areaName: 'areaName',
} as const satisfies Record<string, keyof Place>

export const logoCrop: PickOptions['crop'] = { quality: 100, width: 800, height: 600, resize: false }
export const logoNote = '建议大小200*200px，支持jpg、png'
