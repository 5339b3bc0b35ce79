import {
  TransferType,
  type CaseClosingForm,
  type CarCertificationForm,
  type CarTag,
  type OverdueRemark,
  type ShopListing,
  type Transfer,
} from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import type { PhotoSlot } from '@/common/api/types/configManage'
import { on, ApiError, type ApiCall } from '../api'
import { getCarImagePath, photoViews } from '../images'
import { cars, findTransfer, type Car } from '../records/cars'
import { getCarWithPerm, getCar, getCarPerms } from '../records/carViews'
import { addMissingFields } from '../records/forms'
import { createLogEntry } from '../records/log'
import { defineRecords } from '../world'
import { getInspectedAreas } from './inspection'

// What happens to a car besides its price and costs: transfer, case closing, certification and online shop

const service = 'erp-manage-vehicle'

const addLogEntry = (call: ApiCall, car: Car, content: string) =>
  car.logs.unshift(createLogEntry(call, content))

// Transfer of the registration to the dealer or to the buyer

const toConfirmationName = (flag: unknown) => (Number(flag) ? '已确认' : '未确认')
/** Returns a transfer with the texts 已确认 or 未确认 for its two confirmations. */
const toTransferDetail = (transfer?: Transfer) =>
  transfer && {
    ...transfer,
    isSignatureConfirmName: toConfirmationName(transfer.isSignatureConfirm),
    isConfirmVehicleName: toConfirmationName(transfer.isConfirmVehicle),
  }

on.post(`${service}/vehicleTransfer/getDetails/{id}/{type}`, call => {
  const car = getCar(call, call.params.id)
  return {
    purchaseDetails: toTransferDetail(findTransfer(car, TransferType.purchase)) ?? null,
    saleDetails: toTransferDetail(findTransfer(car, TransferType.sale)) ?? null,
    perms: getCarPerms(call, car).filter(it => it.endsWith('_transfer')),
  }
})
on.post(`${service}/vehicleTransfer/getEditById/{id}`, ({ world, params }) =>
  world
    .get(cars)
    .flatMap(it => it.transfers)
    .find(it => it.id === Number(params.id)),
)
on.post(`${service}/vehicleTransfer/saveTransfer`, call => {
  const form = call.params as Transfer
  const car = getCar(call, form.vehicleId)
  const type = Number(form.type)
  const existing = findTransfer(car, type)
  const transfer = { ...form, imageDeleteIds: undefined, id: existing?.id ?? call.world.nextId(), type }
  car.transfers = [...car.transfers.filter(it => it !== existing), transfer]
  const action = existing ? '编辑' : '办理'
  const typeName = type === TransferType.purchase ? '采购' : '销售'
  addLogEntry(call, car, `${action}${typeName}过户`)
})

// Remarks on cars that have been in stock for too long

on.post(`${service}/vehicleOverdueRemark/saveRemark`, call => {
  const { id, vehicleId, expectedSellDate = '', remark = '' } = call.params as OverdueRemark
  const car = getCarWithPerm(call, vehicleId, 'vehicle:overdue_remark')
  if (id) {
    const existing = car.overdueRemarks.find(it => it.id === Number(id))
    if (!existing) throw new ApiError('A0400', '超期备注不存在')
    Object.assign(existing, { expectedSellDate, remark })
    addLogEntry(call, car, '编辑超期备注')
    return
  }
  car.overdueRemarks.unshift({ id: call.world.nextId(), expectedSellDate, remark })
  addLogEntry(call, car, '新增超期备注')
})
on.delete(`${service}/vehicleOverdueRemark/delete/{id}`, call => {
  const id = Number(call.params.id)
  const carWithRemark = call.world
    .get(cars)
    .find(({ overdueRemarks }) => overdueRemarks.some(remark => remark.id === id))
  const car = getCarWithPerm(call, carWithRemark?.id, 'vehicle:overdue_remark')
  car.overdueRemarks = car.overdueRemarks.filter(it => it.id !== id)
  addLogEntry(call, car, '删除超期备注')
})

// Case closing: the documents of a sold car are checked and filed

on.post(`${service}/vehicleClose/save`, call => {
  const closing = call.params as CaseClosingForm
  const car = getCarWithPerm(call, closing.vehicleId, 'common:closing_case:process')
  Object.assign(car, { closing, isClosed: true })
  addLogEntry(call, car, '结案处理')
})
on.post(`${service}/vehicleClose/getDetail/{vehicleId}`, call => {
  const { form, sellingDate = '', closing } = getCar(call, call.params.vehicleId)
  const { isDataReview = 1, images = form.licenseImgList } = closing ?? {}
  return addMissingFields('carClosing', {
    closeDate: sellingDate.slice(0, 10),
    tradingInvoiceDate: form.purchaseDate,
    ...closing,
    isDataReviewName: isDataReview ? '是' : '否',
    images: images.map(({ url }) => url),
  })
})

// Tags of a car, and its certification by the dealer

/**
 * The types of tags. Certified cars have tags of the first type, and cars in the online shop have tags of the other
 * two.
 */
const TagType = { certification: 'JGRZ', offer: 'SPB', feature: 'XCB' } as const

/** Creates sample tags from names that are separated by spaces. `type` is one of the codes in `TagType`. */
const createTags = (type: string, firstId: number, names: string) =>
  names.split(' ').map((name, index): CarTag & { id: number } => ({
    id: firstId + index,
    name,
    labelKey: name,
    type,
    isSelected: 0,
  }))
const tags = defineRecords(() => [
  ...createTags(TagType.certification, 1, '和远认证 质保一年'),
  ...createTags(TagType.offer, 11, '可分期 支持置换 送保养'),
  ...createTags(TagType.feature, 31, '新上架 促销车 准新车 一手车 里程少'),
])
/** Returns all tags of the given types. `isSelected` shows whether the car has the tag. */
function getTags({ world }: ApiCall, types: string[], selectedTags?: CarTag[] | null) {
  const selectedIds = selectedTags?.map(({ id }) => id) ?? []
  return types
    .flatMap(type => world.get(tags).filter(tag => tag.type === type))
    .map(tag => ({ ...tag, isSelected: selectedIds.includes(tag.id) ? 1 : 0 }))
}

on.post(`${service}/vehicleLabelSet/getList/{type}`, call => getTags(call, [call.params.type]))
on.post(`${service}/vehicleLabelSet/save`, ({ world, params }) => {
  const tag = params as CarTag
  const allTags = world.get(tags)
  if (allTags.some(it => it.type === tag.type && it.name === tag.name)) {
    throw new ApiError('A0400', '标签已存在')
  }
  allTags.push({ ...tag, id: world.nextId() })
})
on.delete(`${service}/vehicleLabelSet/delete/{id}`, ({ world, params }) => {
  const allTags = world.get(tags)
  const position = allTags.findIndex(it => it.id === Number(params.id))
  if (position >= 0) allTags.splice(position, 1)
})

on.get(`${service}/vehicle/getAuthentication/{id}`, call => {
  const { certificate } = getCar(call, call.params.id)
  return {
    authenticationStatus: '0',
    images: null,
    ...certificate,
    labelList: getTags(call, [TagType.certification], certificate?.labelList),
  }
})
on.post(`${service}/vehicle/authentication`, call => {
  const { vehicleId, authenticationStatus, images, labelList } = call.params as CarCertificationForm & {
    vehicleId: Id
  }
  const car = getCarWithPerm(call, vehicleId, 'vehicle:authentication')
  car.certificate = { authenticationStatus, images, labelList }
  addLogEntry(call, car, '车辆认证')
})
on.delete(`${service}/vehicle/revokeAuthentication/{id}`, call => {
  const car = getCarWithPerm(call, call.params.id, 'vehicle:authentication')
  car.certificate = undefined
  addLogEntry(call, car, '撤销认证')
})

// Publishing a car in the online shop

/** The photo slots of the form with which a car is published. */
on.get('erp-manage-config/configFile/getByFormCode/vehicle_put_on', () => {
  /** Creates the place for one photo in the form. Only the photo from the front left is required. */
  const createSlot = (typeCode: string, code: string, name: string): PhotoSlot => ({
    id: `shop-${code}`,
    code,
    name,
    typeCode,
    formCode: 'vehicle_put_on',
    required: code === 'left_anterior_45' ? 1 : 0,
    // An empty slot shows a pale drawing of the photo that belongs there.
    background: photoViews[code] && getCarImagePath('sedan', '#e3e8ee', code),
  })
  return [
    ...Object.entries(photoViews)
      .slice(0, 9)
      .map(([code, [name]]) => createSlot('vehicle', code, name)),
    createSlot('vehicle', 'attach', '批量上传'),
    createSlot('vehicle_after_sales', 'after_sales', '服务承诺'),
  ]
})

on.get(`${service}/Ecommerce/getVehiclePutOn/{id}`, call => {
  const car = getCar(call, call.params.id)
  const { form, listing } = car
  // Sample cars that are already published have no saved listing. The form then contains all their photos.
  const initialPhotos = car.putOnStatus ? form.carImgList : []
  const photos = listing?.carImgList ?? initialPhotos
  return {
    vehicleDescribe: '',
    afterSalesImg: null,
    ...listing,
    carImgList: photos.map(it => ({ ...it, name: photoViews[it.code]?.[0] })),
    video: form.video.videoId ? form.video : null,
    labelList: getTags(call, [TagType.feature, TagType.offer], listing?.labelList),
    assessDetectionStatus: getInspectedAreas(call.world, 'vehicle', car.id),
  }
})
on.post(`${service}/Ecommerce/putOnVehicle`, call => {
  const { vehicleId, ...listing } = call.params as ShopListing & { vehicleId: Id }
  const car = getCarWithPerm(call, vehicleId, 'vehicle:put_on')
  Object.assign(car, { listing, putOnStatus: 1 })
  addLogEntry(call, car, '微店上架')
})
