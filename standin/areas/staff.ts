import type { TreeNode } from '@/common/api/types/common'
import type {
  ManageableStores,
  ManageableStoresForm,
  RegionForm,
  StaffDetail,
  StaffForm,
  StoreRecord,
  StoreRow,
} from '@/common/api/types/system'
import { on, ApiError, type ApiCall } from '../api'
import { cars } from '../records/cars'
import { customers } from '../records/customers'
import { addMissingFields } from '../records/forms'
import { purchaseLeads, saleLeads } from '../records/leads'
import { brands } from '../records/models'
import { purchaseOrders, saleOrders } from '../records/orders'
import {
  allRegionsId,
  getInitialPermissions,
  getGroupId,
  filterByGroup,
  positions,
  regions,
  roles,
  staff,
  stores,
  toStoreTree,
  type Region,
  type Staff,
  type Store,
} from '../records/institution'
import { tickets } from '../records/tickets'
import { defineRecords, type World } from '../world'
import { permVersion, tokens } from './auth'

const colleagues = ({ world, userId }: ApiCall) => {
  const tenantId = world.get(staff).find(it => it.id === userId)?.tenantId
  return world.get(staff).filter(it => it.tenantId === tenantId)
}
const ownStores = ({ world, userId }: ApiCall) => filterByGroup(world, userId, world.get(stores))
const ownRegions = ({ world, userId }: ApiCall) => filterByGroup(world, userId, world.get(regions))

function one<Row extends { id: number }>(rows: Row[], id: unknown): Row {
  const row = rows.find(it => it.id === Number(id))
  if (!row) throw new ApiError('A0400', '记录不存在')
  return row
}
const nameOf = (rows: { id: number; name: string }[], id: unknown) =>
  rows.find(it => it.id === Number(id))?.name
const choice = ({ id, name }: { id: number; name: string }): TreeNode => ({ value: id, label: name })

/** Pages whose number of rows lies beside them. */
function listed<Row>(rows: Row[], { pageNum, pageSize }: ApiCall['params']) {
  const from = (Number(pageNum) - 1) * Number(pageSize)
  return { list: rows.slice(from, from + Number(pageSize)), total: rows.length }
}

function remove<Row extends { id: number }>(rows: Row[], { id }: Row): void {
  rows.splice(
    rows.findIndex(it => it.id === id),
    1,
  )
}

/** The records of the first start name the staff of that time: they are made before anybody moves or leaves. */
function makeRecords(world: World): void {
  for (const records of [cars, customers, purchaseLeads, saleLeads, tickets, purchaseOrders, saleOrders]) {
    world.get<unknown>(records)
  }
}

// Staff

const system = 'erp-system/v1'

on.get(`${system}/staffs/page`, call => {
  const { keywords = '', regionId, storeId } = call.params
  const found = colleagues(call).filter(
    it =>
      [it.nickname, it.mobile, it.username].some(text => text.includes(keywords)) &&
      (!regionId || it.regionId === Number(regionId)) &&
      (!storeId || it.storeId === Number(storeId)),
  )
  const rows = found.map(({ id, nickname, mobile, status, storeId }) => {
    return { id, nickname, mobile, status, storeName: nameOf(call.world.get(stores), storeId) ?? '全部门店' }
  })
  return listed(rows.toReversed(), call.params)
})

on.get(`${system}/staffs/{id}/detail`, (call): StaffDetail => {
  const { world, params } = call
  const user = one(colleagues(call), params.id)
  const { type, regionIds, storeIds } = user.manages
  const managed = {
    1: () => ['全部门店'],
    2: () => regionIds.map(id => nameOf(world.get(regions), id)),
    3: () =>
      world
        .get(stores)
        .filter(it => storeIds.includes(it.id))
        .map(it => `${nameOf(world.get(regions), it.regionId)}/${it.name}`),
  }
  return addMissingFields('staff', {
    ...user,
    password: undefined,
    positionName: nameOf(world.get(positions), user.positionId),
    regionName: nameOf(world.get(regions), user.regionId) ?? '全部',
    shareRanking: user.isShareRanking ? user.id : null,
    regionStoreNames: managed[type]().filter(name => name !== undefined),
    roleNameList: world
      .get(roles)
      .filter(role => user.roleIds.includes(role.id))
      .map(role => role.name),
  })
})

on.get(`${system}/staffs/{id}/form`, (call): StaffForm => {
  const user = one(colleagues(call), call.params.id)
  const { id, username, nickname, mobile, positionId, storeId, isAdvisor, isShareRanking, status } = user
  const { email, tel, businessCardPosition } = user as unknown as StaffForm
  return addMissingFields('staff', {
    ...{ id, username, nickname, mobile, positionId, storeId, isAdvisor, isShareRanking, status },
    ...{ email, tel, businessCardPosition },
    regionId: user.regionId ?? allRegionsId,
  })
})

/** What a form says about a member of staff. Names are those of the sign-in: nobody else may have the same. */
function staffFields({ world, params }: ApiCall, id?: number) {
  const form = params as StaffForm
  if (world.get(staff).some(it => it.username === form.username && it.id !== id)) {
    throw new ApiError('A0400', '登录名已存在')
  }
  const regionId = Number(form.regionId) === allRegionsId ? null : Number(form.regionId)
  const { username, nickname, mobile, email, tel, businessCardPosition } = form
  return {
    ...{ username, nickname, mobile, email, tel, businessCardPosition },
    regionId,
    storeId: (regionId && Number(form.storeId)) || null,
    positionId: Number(form.positionId),
    isAdvisor: form.isAdvisor,
    isShareRanking: form.isShareRanking,
    status: form.status,
  }
}

on.post(`${system}/staffs`, call => {
  const { world, userId, params } = call
  const fields = staffFields(call)
  world.get(staff).push({
    ...fields,
    id: world.nextId(),
    tenantId: one(world.get(staff), userId).tenantId,
    password: params.password,
    ...getInitialPermissions(fields.positionId, fields.regionId, fields.storeId),
  })
})

/** A person who was blocked, or has left, is signed out everywhere. */
function signOut(world: World, { id }: Staff): void {
  for (const token of world.get(tokens).values()) if (token.userId === id) token.ended = true
}

on.put(`${system}/users/{id}`, call => {
  makeRecords(call.world)
  const user = one(colleagues(call), call.params.id)
  Object.assign(user, staffFields(call, user.id))
  if (!user.status) signOut(call.world, user)
})

on.put(`${system}/users/{id}/status`, call => {
  const user = one(colleagues(call), call.params.id)
  if (user.id === call.userId) throw new ApiError('A0400', '不能停用自己的账号')
  user.status = Number(call.params.status) as 0 | 1
  if (!user.status) signOut(call.world, user)
})

on.delete(`${system}/staffs/{id}`, call => {
  const user = one(colleagues(call), call.params.id)
  if (user.id === call.userId) throw new ApiError('A0400', '不能删除自己的账号')
  makeRecords(call.world)
  signOut(call.world, user)
  remove(call.world.get(staff), user)
})

on.put(`${system}/users/{userId}/password`, call => {
  one(colleagues(call), call.params.userId).password = call.params.password
})

on.get(`${system}/positions/select`, ({ world }) => world.get(positions).map(choice))

// What a member of staff may do, and where

on.get(`${system}/roles`, ({ world }) => world.get(roles).map(({ id, name }) => ({ id, name })))
on.get(`${system}/users/{userId}/roleIds`, call => one(colleagues(call), call.params.userId).roleIds)
on.put(`${system}/users/{userId}/roles`, call => {
  const ids = String(call.params.roleIds ?? '')
  one(colleagues(call), call.params.userId).roleIds = ids ? ids.split(',').map(Number) : []
  call.world.get(permVersion).number++
})

on.get(`${system}/users/{id}/manageableStoreInfo`, (call): ManageableStores => {
  const { type, regionIds, storeIds } = one(colleagues(call), call.params.id).manages
  return {
    type,
    regionList: ownRegions(call)
      .filter(it => regionIds.includes(it.id))
      .map(choice),
    storeList: toStoreTree(
      call.world,
      ownStores(call).filter(it => storeIds.includes(it.id)),
    ),
  }
})
on.put(`${system}/users/{userId}/stores`, call => {
  const { type, regionIds, storeIds } = call.params as ManageableStoresForm
  one(colleagues(call), call.params.userId).manages = {
    type,
    regionIds: type === 2 ? regionIds.map(Number) : [],
    storeIds: type === 3 ? storeIds.map(Number) : [],
  }
})

// Regions

on.get(`${system}/regions/select`, call => {
  const own = ownRegions(call).map(choice)
  return Number(call.params.hasAll) ? [{ value: allRegionsId, label: '全部' }, ...own] : own
})
on.get(`${system}/regions/exists`, call => ownRegions(call).length > 0)
on.get(`${system}/regions/app/page`, call => listed(ownRegions(call).toReversed(), call.params))
on.get(`${system}/regions/{id}/form`, call => one(ownRegions(call), call.params.id))

const regionFields = ({ name, code, description, status }: RegionForm) => ({
  ...{ name, code, description },
  status: status === '' ? status : (Number(status) as Region['status']),
})
on.post(`${system}/regions`, ({ world, userId, params }) => {
  const tenantId = getGroupId(world, userId)
  world.get(regions).push({ id: world.nextId(), tenantId, ...regionFields(params as RegionForm) })
})
on.put(`${system}/regions/{id}`, call => {
  Object.assign(one(ownRegions(call), call.params.id), regionFields(call.params as RegionForm))
})
on.delete(`${system}/regions/{ids}`, call => {
  const region = one(ownRegions(call), call.params.ids)
  const { world } = call
  if (world.get(stores).some(it => it.regionId === region.id))
    throw new ApiError('A0400', '大区下还有门店，不能删除')
  remove(world.get(regions), region)
})

// Stores

const features = ['原有店', '新建店', '收购店', '托管']
const categories = ['标准4s店', '3s店', '其它']
const divisions = ['豪华品牌事业部', '合资品牌事业部', '自主品牌事业部']
const companies = ['一汽集团', '上汽集团', '广汽集团', '吉利控股', '比亚迪']
const coded = (names: string[]) => names.map((name, at) => ({ code: String(at + 1).padStart(3, '0'), name }))

on.get('erp-manage-config/brandDivision/getList', () => coded(divisions))
on.get('erp-manage-basic/basicMianBrand/getList', () => coded(companies))
on.post('saaswebapi/api/PublicCarData/GetCarBrandList', () => brands.map(({ id, name }) => ({ id, name })))

on.get(`${system}/stores/listManageStoresByRegionId`, call =>
  ownStores(call)
    .filter(it => it.regionId === Number(call.params.regionId))
    .map(choice),
)

/** What the stores of the first start have beside their place. */
const details = defineRecords(world => {
  return new Map(
    world.get(stores).map((store, at) => {
      const { provinceCode, provinceName, cityCode, cityName, areaCode, areaName } = store
      const chosen = [at, at + 4].map(place => brands[place % brands.length]!)
      const keeper = world.get(staff).find(it => it.storeId === store.id)
      return [
        store.id,
        {
          feature: (at % 4) + 1,
          type: (at % 3) + 1,
          mainBrandCompanyCode: coded(companies)[at % 5]!.code,
          mainBrandCompanyName: companies[at % 5],
          mainBrandIds: chosen.map(({ id }) => id),
          mainBrands: JSON.stringify(chosen.map(({ id, name }) => ({ id, name }))),
          brandDivisionCode: coded(divisions)[at % 3]!.code,
          brandDivisionName: divisions[at % 3],
          ...{ viewCarProvinceCode: provinceCode, viewCarProvinceName: provinceName },
          ...{ viewCarCityCode: cityCode, viewCarCityName: cityName },
          ...{ viewCarAreaCode: areaCode, viewCarAreaName: areaName },
          viewCarStreet: store.detailAddress,
          isRetailStore: at % 4 ? 1 : 0,
          coverPicUrl: `/standin/picture/${store.name}门店.png`,
          doorPicUrl: `/standin/picture/${store.name}门头.png`,
          showroomPicUrl: `/standin/picture/${store.name}展厅.png`,
          morePicUrls: [],
          chargePersonName: keeper?.nickname,
          chargePersonTel: keeper?.mobile,
          profile: `${store.fullName}，看车请提前预约。`,
        } satisfies Partial<StoreRecord>,
      ] as const
    }),
  )
})

function storeRecord({ world }: ApiCall, store: Store): StoreRecord {
  const record = { ...world.get(details).get(store.id), ...store } as unknown as StoreRecord
  const chosen = JSON.parse(record.mainBrands || '[]') as { name: string }[]
  return {
    ...record,
    regionName: nameOf(world.get(regions), store.regionId),
    featureName: features[Number(record.feature) - 1],
    typeName: categories[Number(record.type) - 1],
    mainBrandNames: chosen.map(({ name }) => name).join('，'),
    videoId: record.video?.videoId,
  }
}

on.get(`${system}/stores/app/page`, call =>
  listed(
    ownStores(call)
      .toReversed()
      .map((store): StoreRow => {
        const { id, name, status, regionName, detailAddress, mainBrandNames } = storeRecord(call, store)
        return {
          id: id!,
          storeName: name,
          status,
          regionName: regionName!,
          detailAddress: detailAddress!,
          mainBrandNameList: mainBrandNames ? mainBrandNames.split('，') : [],
        }
      }),
    call.params,
  ),
)
on.get(`${system}/stores/{id}`, call => storeRecord(call, one(ownStores(call), call.params.id)))

const storeFields = ({ params }: ApiCall) => ({ ...params, regionId: Number(params.regionId) })
on.post(`${system}/stores`, call => {
  const { world, userId } = call
  const { manages } = one(world.get(staff), userId)
  const id = world.nextId()
  world.get(details)
  world.get(stores).push({ ...(storeFields(call) as Store), id, tenantId: getGroupId(world, userId) })
  // Who manages single stores manages those that he opens.
  if (manages.type === 3) manages.storeIds.push(id)
})
on.put(`${system}/stores/{id}`, call => {
  const store = one(ownStores(call), call.params.id)
  Object.assign(store, storeFields(call), { id: store.id })
})
on.put(`${system}/stores/{id}/status`, call => {
  one(ownStores(call), call.params.id).status = Number(call.params.status) as 0 | 1
})
on.delete(`${system}/stores/{ids}`, call => {
  const { world, params } = call
  const store = one(ownStores(call), params.ids)
  if (world.get(staff).some(it => it.storeId === store.id))
    throw new ApiError('A0400', '门店下还有员工，不能删除')
  if (world.get(cars).some(car => Number(car.form.storeId) === store.id)) {
    throw new ApiError('A0400', '门店下还有车辆，不能删除')
  }
  remove(world.get(stores), store)
})
