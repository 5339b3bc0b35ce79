/*
 * Stores and returns what is recorded about a car besides its form: transfers, overdue remarks,
 * the closing of its case, its certificate and its listing in the online shop. These records live
 * on the car itself, and a handler that changes them first gets the car by its id and afterwards
 * adds a log entry. The labels are a separate list shared by the cars. A certificate or listing
 * holds the chosen labels, and `labelsFor` compares them with the shared list on each read.
 */
import type {
  CaseClosingForm,
  Certificate,
  Label,
  OverdueRemark,
  ShopListing,
  Transfer,
} from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import type { PhotoSlot } from '@/common/api/types/configManage'
import { on, Refusal, type Call } from '../api'
import { carPicture, views } from '../pictures'
import { cars, transferOf, type Car } from '../records/cars'
import { carFor, carOf, carPerms } from '../records/carViews'
import { whole } from '../records/forms'
import { logEntry } from '../records/log'
import { kind } from '../world'
import { inspectedAreas } from './inspection'

const service = 'erp-manage-vehicle'
/**
 * New entries go to the front, so the log starts with the latest one.
 */
const note = (call: Call, car: Car, content: string) => car.logs.unshift(logEntry(call, content))

// Transfers

const confirmed = (flag: unknown) => (Number(flag) ? '已确认' : '未确认')
/**
 * The flags are converted to numbers first, because the text '0' would otherwise count as
 * confirmed. A transfer that doesn't exist stays undefined, which `getDetails` turns into null.
 */
const transferView = (transfer?: Transfer) =>
  transfer && {
    ...transfer,
    isSignatureConfirmName: confirmed(transfer.isSignatureConfirm),
    isConfirmVehicleName: confirmed(transfer.isConfirmVehicle),
  }

on.post(`${service}/vehicleTransfer/getDetails/{id}/{type}`, call => {
  const car = carOf(call, call.params.id)
  return {
    purchaseDetails: transferView(transferOf(car, 1)) ?? null,
    saleDetails: transferView(transferOf(car, 2)) ?? null,
    perms: carPerms(call, car).filter(it => it.endsWith('_transfer')),
  }
})
// The request contains the id of the transfer but not of the car, so the transfers of all cars are
// searched.
on.post(`${service}/vehicleTransfer/getEditById/{id}`, ({ world, params }) =>
  world
    .of(cars)
    .flatMap(it => it.transfers)
    .find(it => it.id === Number(params.id)),
)
on.post(`${service}/vehicleTransfer/saveTransfer`, call => {
  // `imageDeleteIds` only concerns this request and is not kept with the transfer.
  const transfer = { ...(call.params as Transfer), imageDeleteIds: undefined }
  const car = carOf(call, transfer.vehicleId)
  const present = transferOf(car, transfer.type)
  const id = present?.id ?? call.world.nextId()
  // A car keeps one transfer per type. The new one replaces the present one completely but takes
  // over its id, so fields that the request leaves out are lost. A type sent as '2' is stored as
  // the number 2.
  car.transfers = [
    ...car.transfers.filter(it => it !== present),
    { ...transfer, id, type: Number(transfer.type) },
  ]
  note(call, car, `${present ? '编辑' : '办理'}${Number(transfer.type) === 1 ? '采购' : '销售'}过户`)
})

// Remarks on cars that stand too long

on.post(`${service}/vehicleOverdueRemark/saveRemark`, call => {
  const { id, vehicleId, expectedSellDate = '', remark = '' } = call.params as OverdueRemark
  const car = carFor(call, vehicleId, 'vehicle:overdue_remark')
  const present = car.overdueRemarks.find(it => it.id === Number(id))
  // An id that isn't found is refused. Without this check, the edit would silently create a new
  // remark.
  if (id && !present) throw new Refusal('A0400', '超期备注不存在')
  // A date or remark that the request leaves out has become '' above, so an edit clears it.
  if (present) Object.assign(present, { expectedSellDate, remark })
  else car.overdueRemarks.unshift({ id: call.world.nextId(), expectedSellDate, remark })
  note(call, car, id ? '编辑超期备注' : '新增超期备注')
})
on.delete(`${service}/vehicleOverdueRemark/delete/{id}`, call => {
  const id = Number(call.params.id)
  // Only the id of the remark is known, so the car is found through it. If no car has the remark,
  // `carId` is undefined.
  const { id: carId } =
    call.world.of(cars).find(it => it.overdueRemarks.some(remark => remark.id === id)) ?? {}
  const car = carFor(call, carId, 'vehicle:overdue_remark')
  car.overdueRemarks = car.overdueRemarks.filter(it => it.id !== id)
  note(call, car, '删除超期备注')
})

// The end of a case

on.post(`${service}/vehicleClose/save`, call => {
  const closing = call.params as CaseClosingForm
  const car = carFor(call, closing.vehicleId, 'common:closing_case:process')
  Object.assign(car, { closing, isClosed: true })
  note(call, car, '结案处理')
})
on.post(`${service}/vehicleClose/getDetail/{vehicleId}`, call => {
  const { form, sellingDate = '', closing } = carOf(call, call.params.vehicleId)
  // Before the case is closed, the answer is a proposal: the data counts as reviewed, and the
  // images are those of the license. The saved closing is spread over the proposed dates below,
  // while the images come last because they must be reduced to their URLs.
  const { isDataReview = 1, images = form.licenseImgList } = closing ?? {}
  return whole('carClosing', {
    closeDate: sellingDate.slice(0, 10),
    tradingInvoiceDate: form.purchaseDate,
    ...closing,
    isDataReviewName: isDataReview ? '是' : '否',
    images: images.map(({ url }) => url),
  })
})

// Labels and certificates

const labelsOf = (type: string, names: string) =>
  names.split(' ').map((name, at): Label & { id: number } => ({
    id: at + { JGRZ: 1, SPB: 11, XCB: 31 }[type]!,
    ...{ name, labelKey: name, type, isSelected: 0 },
  }))
/**
 * The ids of each type start at their own number, here 1 to 2, 11 to 13 and 31 to 35. They must
 * not overlap, because `labelsFor` recognizes chosen labels by id alone.
 */
const labels = kind(() => [
  ...labelsOf('JGRZ', '和远认证 质保一年'),
  ...labelsOf('SPB', '可分期 支持置换 送保养'),
  ...labelsOf('XCB', '新上架 促销车 准新车 一手车 里程少'),
])
/** Those of the types, with the ones that the car was given. */
const labelsFor = ({ world }: Call, types: string[], chosen: Label[] | null = []) =>
  types.flatMap(type =>
    world
      .of(labels)
      .filter(it => it.type === type)
      .map(it => ({ ...it, isSelected: chosen?.some(({ id }) => id === it.id) ? 1 : 0 })),
  )

// No car is involved here, so no labels are passed as chosen and `isSelected` is 0 throughout.
on.post(`${service}/vehicleLabelSet/getList/{type}`, call => labelsFor(call, [call.params.type]))
on.post(`${service}/vehicleLabelSet/save`, ({ world, params }) => {
  const label = params as Label
  const set = world.of(labels)
  // A name must be unique only within its type.
  if (set.some(it => it.type === label.type && it.name === label.name)) {
    throw new Refusal('A0400', '标签已存在')
  }
  set.push({ ...label, id: world.nextId() })
})
on.delete(`${service}/vehicleLabelSet/delete/{id}`, ({ world, params }) => {
  const set = world.of(labels)
  // If the id is unknown, `findIndex` returns -1, and `>>> 0` turns this into 4294967295. That is
  // past the end, so nothing is removed. A plain -1 would remove the last label.
  set.splice(set.findIndex(it => it.id === Number(params.id)) >>> 0, 1)
})

// `labelList` comes after the certificate, so that the full list with its selection marks replaces
// the saved choice. A label deleted from the shared list no longer appears, even if the
// certificate contains it.
on.get(`${service}/vehicle/getAuthentication/{id}`, call => {
  const { certificate } = carOf(call, call.params.id)
  return {
    authenticationStatus: '0',
    images: null,
    ...certificate,
    labelList: labelsFor(call, ['JGRZ'], certificate?.labelList),
  }
})
on.post(`${service}/vehicle/authentication`, call => {
  const { vehicleId, authenticationStatus, images, labelList } = call.params as Certificate & {
    vehicleId: Id
  }
  const car = carFor(call, vehicleId, 'vehicle:authentication')
  car.certificate = { authenticationStatus, images, labelList }
  note(call, car, '车辆认证')
})
on.delete(`${service}/vehicle/revokeAuthentication/{id}`, call => {
  const car = carFor(call, call.params.id, 'vehicle:authentication')
  // From now on, `getAuthentication` returns its defaults again, with status '0' and no selected
  // labels.
  car.certificate = undefined
  note(call, car, '撤销认证')
})

// The online shop

on.get('erp-manage-config/configFile/getByFormCode/vehicle_put_on', () => {
  const place = (typeCode: string, code: string, name: string): PhotoSlot => ({
    ...{ id: `shop-${code}`, code, name, typeCode, formCode: 'vehicle_put_on' },
    required: code === 'left_anterior_45' ? 1 : 0,
    background: views[code] && carPicture('sedan', '#e3e8ee', code),
  })
  // The first nine views become slots in the order of `views`. Of all slots, only
  // `left_anterior_45` is required.
  return [
    ...Object.entries(views)
      .slice(0, 9)
      .map(([code, [name]]) => place('vehicle', code, name)),
    place('vehicle', 'attach', '批量上传'),
    place('vehicle_after_sales', 'after_sales', '服务承诺'),
  ]
})

on.get(`${service}/Ecommerce/getVehiclePutOn/{id}`, call => {
  const car = carOf(call, call.params.id)
  const { form, listing } = car
  // A car can be in the shop without a saved listing. It then shows the photos of its form,
  // whereas a car that isn't in the shop starts with none.
  const photos = listing?.carImgList ?? (car.putOnStatus ? form.carImgList : [])
  return {
    vehicleDescribe: '',
    afterSalesImg: null,
    ...listing,
    carImgList: photos.map(it => ({ ...it, name: views[it.code]?.[0] })),
    video: form.video.videoId ? form.video : null,
    labelList: labelsFor(call, ['XCB', 'SPB'], listing?.labelList),
    assessDetectionStatus: inspectedAreas(call.world, 'vehicle', car.id),
  }
})
on.post(`${service}/Ecommerce/putOnVehicle`, call => {
  const { vehicleId, ...listing } = call.params as ShopListing & { vehicleId: Id }
  const car = carFor(call, vehicleId, 'vehicle:put_on')
  // The new listing replaces the previous one as a whole. `putOnStatus` also makes the car appear
  // among the cars of a business card.
  Object.assign(car, { listing, putOnStatus: 1 })
  note(call, car, '微店上架')
})
