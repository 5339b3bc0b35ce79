import type { BusinessCard } from '@/common/api/types/system'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { cars } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { addMissingFields } from '../records/forms'
import { getGuidePrice } from '../records/models'
import { positions, staff, stores, type Staff } from '../records/institution'
import { defineRecords, type World } from '../world'
import { getAccounts } from './auth'

/** The fields that users have changed on their business cards, by the id of the user. */
const savedCards = defineRecords(() => new Map<number, Partial<BusinessCard>>())

/** Finds a staff member by their id. Throws if there is none. */
function getUser(world: World, id: unknown): Staff {
  const user = world.get(staff).find(it => it.id === Number(id))
  if (!user) throw new ApiError('A0400', '用户不存在')
  return user
}

/**
 * Returns the business card of a staff member. Fields that the member has not changed contain the data of their
 * account.
 */
function getBusinessCard({ world, params }: ApiCall): BusinessCard {
  const user = getUser(world, params.id)
  const store = world.get(stores).find(it => it.id === user.storeId)
  const { id, nickname, mobile, isAdvisor, storeId } = user
  return addMissingFields('businessCard', {
    avatar: user.avatar ?? `/standin/picture/${nickname}.png`,
    businessCardPosition: world.get(positions).find(it => it.id === user.positionId)?.name,
    businessCardStore: store?.name,
    businessCardAddress: store && `${store.cityName}${store.areaName}${store.detailAddress}`,
    ...world.get(savedCards).get(id),
    id,
    nickname,
    mobile,
    isAdvisor,
    storeId: storeId ?? '',
  })
}

/** Saves changes of the user's business card. The avatar changes in all accounts of the person. */
function saveBusinessCard({ world, userId }: ApiCall, { avatar, ...card }: Partial<BusinessCard>): void {
  const user = getUser(world, userId)
  if (avatar) {
    for (const account of getAccounts(world, user)) account.avatar = avatar
  }
  const previousCard = world.get(savedCards).get(userId)
  world.get(savedCards).set(userId, { ...previousCard, ...card })
}

on.get('erp-system/v1/users/getVisitingCard/{id}', getBusinessCard)
on.get('erp-system/v1/users/{id}', getBusinessCard)
on.put('erp-system/v1/users/{id}/businessCard', call => saveBusinessCard(call, call.params))
on.put('erp-system/v1/users/{userId}/qrcode', call =>
  saveBusinessCard(call, { qrcodePic: call.params.qrCodePic }),
)
on.put('erp-system/v1/users/{userId}/enterprise_qrcode', call => {
  saveBusinessCard(call, { enterpriseQrcodePic: call.params.enterpriseQrcodePic })
})

/**
 * Returns the cars for a business card. They are the cars that the store of the staff member has published in the
 * online shop.
 */
on.post('erp-manage-vehicle/vehicle/getVisitingCardVehicle', ({ world, params }) => {
  const publishedCars = world
    .get(cars)
    .filter(({ putOnStatus }) => putOnStatus)
    .map(car => ({ ...toCarRow(world, car), newCarGuidePrice: getGuidePrice(car.form.modelId) }))
    .filter(({ storeId }) => !params.storeId || storeId === Number(params.storeId))
  return getPage(publishedCars, params)
})
