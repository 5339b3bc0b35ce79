import type { BusinessCard } from '@/common/api/types/system'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { cars } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { addMissingFields } from '../records/forms'
import { getGuidePrice } from '../records/models'
import { positions, staff, stores, type Staff } from '../records/institution'
import { defineRecords, type World } from '../world'
import { accountsOf } from './auth'

/** What people have written on their cards. */
const written = defineRecords(() => new Map<number, Partial<BusinessCard>>())

function userOf(world: World, id: unknown): Staff {
  const user = world.get(staff).find(it => it.id === Number(id))
  if (!user) throw new ApiError('A0400', '用户不存在')
  return user
}

/** A card begins with what is known of its owner. */
function cardOf({ world, params }: ApiCall): BusinessCard {
  const user = userOf(world, params.id)
  const store = world.get(stores).find(it => it.id === user.storeId)
  const { id, nickname, mobile, isAdvisor, storeId } = user
  return addMissingFields('businessCard', {
    avatar: (user.avatar as string) ?? `/standin/picture/${nickname}.png`,
    businessCardPosition: world.get(positions).find(it => it.id === user.positionId)?.name,
    businessCardStore: store?.name,
    businessCardAddress: store && `${store.cityName}${store.areaName}${store.detailAddress}`,
    ...world.get(written).get(id),
    ...{ id, nickname, mobile, isAdvisor, storeId: storeId ?? '' },
  })
}

/** The picture is that of the person, under all accounts. */
function write({ world, userId }: ApiCall, { avatar, ...card }: Partial<BusinessCard>): void {
  const user = userOf(world, userId)
  if (avatar) for (const account of accountsOf(world, user)) account.avatar = avatar
  world.get(written).set(userId, { ...world.get(written).get(userId), ...card })
}

on.get('erp-system/v1/users/getVisitingCard/{id}', cardOf)
on.get('erp-system/v1/users/{id}', cardOf)
on.put('erp-system/v1/users/{id}/businessCard', call => write(call, call.params))
on.put('erp-system/v1/users/{userId}/qrcode', call => write(call, { qrcodePic: call.params.qrCodePic }))
on.put('erp-system/v1/users/{userId}/enterprise_qrcode', call => {
  write(call, { enterpriseQrcodePic: call.params.enterpriseQrcodePic })
})

/** The cars of the owner's store that customers find in its shop. */
on.post('erp-manage-vehicle/vehicle/getVisitingCardVehicle', ({ world, params }) => {
  const listed = world
    .get(cars)
    .filter(({ putOnStatus }) => putOnStatus)
    .map(car => ({ ...toCarRow(world, car), newCarGuidePrice: getGuidePrice(car.form.modelId) }))
    .filter(({ storeId }) => !params.storeId || storeId === Number(params.storeId))
  return getPage(listed, params)
})
