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

const getColleagues = ({ world, userId }: ApiCall) => {
  const tenantId = world.get(staff).find(it => it.id === userId)?.tenantId
  return world.get(staff).filter(it => it.tenantId === tenantId)
}
const getGroupStores = ({ world, userId }: ApiCall) => filterByGroup(world, userId, world.get(stores))
const getGroupRegions = ({ world, userId }: ApiCall) => filterByGroup(world, userId, world.get(regions))

function getById<Row extends { id: number }>(rows: Row[], id: unknown): Row {
  const row = rows.find(it => it.id === Number(id))
  if (!row) throw new ApiError('A0400', '记录不存在')
  return row
}
const findName = (rows: { id: number; name: string }[], id: unknown) =>
  rows.find(it => it.id === Number(id))?.name
const toOption = ({ id, name }: { id: number; name: string }): TreeNode => ({ value: id, label: name })

/** A page of rows. These endpoints return the total inside of `data`. */
function toListWithTotal<Row>(rows: Row[], { pageNum, pageSize }: ApiCall['params']) {
  const from = (Number(pageNum) - 1) * Number(pageSize)
  return { list: rows.slice(from, from + Number(pageSize)), total: rows.length }
}

function removeRow<Row extends { id: number }>(rows: Row[], { id }: Row): void {
  rows.splice(
    rows.findIndex(it => it.id === id),
    1,
  )
}

/**
 * Creates all records that contain staff members. Records are created when they are first needed, and would be
 * different after a staff member has left or moved.
 */
function createRecordsOfStaff(world: World): void {
  for (const records of [cars, customers, purchaseLeads, saleLeads, tickets, purchaseOrders, saleOrders]) {
    world.get<unknown>(records)
  }
}

// Staff

const system = 'erp-system/v1'

on.get(`${system}/staffs/page`, call => {
  const { keywords = '', regionId, storeId } = call.params
  const found = getColleagues(call).filter(
    member =>
      [member.nickname, member.mobile, member.username].some(text => text.includes(keywords)) &&
      (!regionId || member.regionId === Number(regionId)) &&
      (!storeId || member.storeId === Number(storeId)),
  )
  const rows = found.map(({ id, nickname, mobile, status, storeId }) => {
    return {
      id,
      nickname,
      mobile,
      status,
      storeName: findName(call.world.get(stores), storeId) ?? '全部门店',
    }
  })
  return toListWithTotal(rows.toReversed(), call.params)
})

on.get(`${system}/staffs/{id}/detail`, (call): StaffDetail => {
  const { world, params } = call
  const user = getById(getColleagues(call), params.id)
  const { type, regionIds, storeIds } = user.manages
  const nameGetters = {
    1: () => ['全部门店'],
    2: () => regionIds.map(id => findName(world.get(regions), id)),
    3: () =>
      world
        .get(stores)
        .filter(it => storeIds.includes(it.id))
        .map(it => `${findName(world.get(regions), it.regionId)}/${it.name}`),
  }
  return addMissingFields('staff', {
    ...user,
    password: undefined,
    positionName: findName(world.get(positions), user.positionId),
    regionName: findName(world.get(regions), user.regionId) ?? '全部',
    shareRanking: user.isShareRanking ? user.id : null,
    regionStoreNames: nameGetters[type]().filter(name => name !== undefined),
    roleNameList: world
      .get(roles)
      .filter(role => user.roleIds.includes(role.id))
      .map(role => role.name),
  })
})

on.get(`${system}/staffs/{id}/form`, (call): StaffForm => {
  const user = getById(getColleagues(call), call.params.id)
  const { id, username, nickname, mobile, positionId, storeId, isAdvisor, isShareRanking, status } = user
  const { email, tel, businessCardPosition } = user as unknown as StaffForm
  return addMissingFields('staff', {
    ...{ id, username, nickname, mobile, positionId, storeId, isAdvisor, isShareRanking, status },
    ...{ email, tel, businessCardPosition },
    regionId: user.regionId ?? allRegionsId,
  })
})

/** The fields of a staff member from the form. The username must be unique, because the user signs in with it. */
function toStaffFields({ world, params }: ApiCall, id?: number) {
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
  const fields = toStaffFields(call)
  world.get(staff).push({
    ...fields,
    id: world.nextId(),
    tenantId: getById(world.get(staff), userId).tenantId,
    password: params.password,
    ...getInitialPermissions(fields.positionId, fields.regionId, fields.storeId),
  })
})

/** Ends all sessions of a staff member who was disabled or deleted. */
function signOut(world: World, { id }: Staff): void {
  for (const token of world.get(tokens).values()) if (token.userId === id) token.ended = true
}

on.put(`${system}/users/{id}`, call => {
  createRecordsOfStaff(call.world)
  const user = getById(getColleagues(call), call.params.id)
  Object.assign(user, toStaffFields(call, user.id))
  if (!user.status) signOut(call.world, user)
})

on.put(`${system}/users/{id}/status`, call => {
  const user = getById(getColleagues(call), call.params.id)
  if (user.id === call.userId) throw new ApiError('A0400', '不能停用自己的账号')
  user.status = Number(call.params.status) as 0 | 1
  if (!user.status) signOut(call.world, user)
})

on.delete(`${system}/staffs/{id}`, call => {
  const user = getById(getColleagues(call), call.params.id)
  if (user.id === call.userId) throw new ApiError('A0400', '不能删除自己的账号')
  createRecordsOfStaff(call.world)
  signOut(call.world, user)
  removeRow(call.world.get(staff), user)
})

on.put(`${system}/users/{userId}/password`, call => {
  getById(getColleagues(call), call.params.userId).password = call.params.password
})

on.get(`${system}/positions/select`, ({ world }) => world.get(positions).map(toOption))

// Permissions of a staff member

on.get(`${system}/roles`, ({ world }) => world.get(roles).map(({ id, name }) => ({ id, name })))
on.get(`${system}/users/{userId}/roleIds`, call => getById(getColleagues(call), call.params.userId).roleIds)
on.put(`${system}/users/{userId}/roles`, call => {
  const ids = String(call.params.roleIds ?? '')
  getById(getColleagues(call), call.params.userId).roleIds = ids ? ids.split(',').map(Number) : []
  call.world.get(permVersion).number++
})

on.get(`${system}/users/{id}/manageableStoreInfo`, (call): ManageableStores => {
  const { type, regionIds, storeIds } = getById(getColleagues(call), call.params.id).manages
  return {
    type,
    regionList: getGroupRegions(call)
      .filter(it => regionIds.includes(it.id))
      .map(toOption),
    storeList: toStoreTree(
      call.world,
      getGroupStores(call).filter(it => storeIds.includes(it.id)),
    ),
  }
})
on.put(`${system}/users/{userId}/stores`, call => {
  const { type, regionIds, storeIds } = call.params as ManageableStoresForm
  getById(getColleagues(call), call.params.userId).manages = {
    type,
    regionIds: type === 2 ? regionIds.map(Number) : [],
    storeIds: type === 3 ? storeIds.map(Number) : [],
  }
})

// Regions

on.get(`${system}/regions/select`, call => {
  const options = getGroupRegions(call).map(toOption)
  return Number(call.params.hasAll) ? [{ value: allRegionsId, label: '全部' }, ...options] : options
})
on.get(`${system}/regions/exists`, call => getGroupRegions(call).length > 0)
on.get(`${system}/regions/app/page`, call => toListWithTotal(getGroupRegions(call).toReversed(), call.params))
on.get(`${system}/regions/{id}/form`, call => getById(getGroupRegions(call), call.params.id))

const toRegionFields = ({ name, code, description, status }: RegionForm) => ({
  ...{ name, code, description },
  status: status === '' ? status : (Number(status) as Region['status']),
})
on.post(`${system}/regions`, ({ world, userId, params }) => {
  const tenantId = getGroupId(world, userId)
  world.get(regions).push({ id: world.nextId(), tenantId, ...toRegionFields(params as RegionForm) })
})
on.put(`${system}/regions/{id}`, call => {
  Object.assign(getById(getGroupRegions(call), call.params.id), toRegionFields(call.params as RegionForm))
})
on.delete(`${system}/regions/{ids}`, call => {
  const region = getById(getGroupRegions(call), call.params.ids)
  const { world } = call
  if (world.get(stores).some(it => it.regionId === region.id))
    throw new ApiError('A0400', '大区下还有门店，不能删除')
  removeRow(world.get(regions), region)
})

// Stores

const features = ['原有店', '新建店', '收购店', '托管']
const categories = ['标准4s店', '3s店', '其它']
const divisions = ['豪华品牌事业部', '合资品牌事业部', '自主品牌事业部']
const companies = ['一汽集团', '上汽集团', '广汽集团', '吉利控股', '比亚迪']
const withCodes = (names: string[]) =>
  names.map((name, index) => ({ code: String(index + 1).padStart(3, '0'), name }))

on.get('erp-manage-config/brandDivision/getList', () => withCodes(divisions))
on.get('erp-manage-basic/basicMianBrand/getList', () => withCodes(companies))
on.post('saaswebapi/api/PublicCarData/GetCarBrandList', () => brands.map(({ id, name }) => ({ id, name })))

on.get(`${system}/stores/listManageStoresByRegionId`, call =>
  getGroupStores(call)
    .filter(it => it.regionId === Number(call.params.regionId))
    .map(toOption),
)

/** What the first stores have besides their address. */
const storeDetails = defineRecords(world => {
  return new Map(
    world.get(stores).map((store, index) => {
      const { provinceCode, provinceName, cityCode, cityName, areaCode, areaName } = store
      const mainBrands = [index, index + 4].map(position => brands[position % brands.length]!)
      const manager = world.get(staff).find(it => it.storeId === store.id)
      return [
        store.id,
        {
          feature: (index % 4) + 1,
          type: (index % 3) + 1,
          mainBrandCompanyCode: withCodes(companies)[index % 5]!.code,
          mainBrandCompanyName: companies[index % 5],
          mainBrandIds: mainBrands.map(({ id }) => id),
          mainBrands: JSON.stringify(mainBrands.map(({ id, name }) => ({ id, name }))),
          brandDivisionCode: withCodes(divisions)[index % 3]!.code,
          brandDivisionName: divisions[index % 3],
          ...{ viewCarProvinceCode: provinceCode, viewCarProvinceName: provinceName },
          ...{ viewCarCityCode: cityCode, viewCarCityName: cityName },
          ...{ viewCarAreaCode: areaCode, viewCarAreaName: areaName },
          viewCarStreet: store.detailAddress,
          isRetailStore: index % 4 ? 1 : 0,
          coverPicUrl: `/standin/picture/${store.name}门店.png`,
          doorPicUrl: `/standin/picture/${store.name}门头.png`,
          showroomPicUrl: `/standin/picture/${store.name}展厅.png`,
          morePicUrls: [],
          chargePersonName: manager?.nickname,
          chargePersonTel: manager?.mobile,
          profile: `${store.fullName}，看车请提前预约。`,
        } satisfies Partial<StoreRecord>,
      ] as const
    }),
  )
})

function toStoreRecord({ world }: ApiCall, store: Store): StoreRecord {
  const record = { ...world.get(storeDetails).get(store.id), ...store } as unknown as StoreRecord
  const mainBrands = JSON.parse(record.mainBrands || '[]') as { name: string }[]
  return {
    ...record,
    regionName: findName(world.get(regions), store.regionId),
    featureName: features[Number(record.feature) - 1],
    typeName: categories[Number(record.type) - 1],
    mainBrandNames: mainBrands.map(({ name }) => name).join('，'),
    videoId: record.video?.videoId,
  }
}

on.get(`${system}/stores/app/page`, call =>
  toListWithTotal(
    getGroupStores(call)
      .toReversed()
      .map((store): StoreRow => {
        const { id, name, status, regionName, detailAddress, mainBrandNames } = toStoreRecord(call, store)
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
on.get(`${system}/stores/{id}`, call => toStoreRecord(call, getById(getGroupStores(call), call.params.id)))

const toStoreFields = ({ params }: ApiCall) => ({ ...params, regionId: Number(params.regionId) })
on.post(`${system}/stores`, call => {
  const { world, userId } = call
  const { manages } = getById(world.get(staff), userId)
  const id = world.nextId()
  world.get(storeDetails)
  world.get(stores).push({ ...(toStoreFields(call) as Store), id, tenantId: getGroupId(world, userId) })
  // A user who manages single stores also manages the stores that they create.
  if (manages.type === 3) manages.storeIds.push(id)
})
on.put(`${system}/stores/{id}`, call => {
  const store = getById(getGroupStores(call), call.params.id)
  Object.assign(store, toStoreFields(call), { id: store.id })
})
on.put(`${system}/stores/{id}/status`, call => {
  getById(getGroupStores(call), call.params.id).status = Number(call.params.status) as 0 | 1
})
on.delete(`${system}/stores/{ids}`, call => {
  const { world, params } = call
  const store = getById(getGroupStores(call), params.ids)
  if (world.get(staff).some(it => it.storeId === store.id))
    throw new ApiError('A0400', '门店下还有员工，不能删除')
  if (world.get(cars).some(car => Number(car.form.storeId) === store.id)) {
    throw new ApiError('A0400', '门店下还有车辆，不能删除')
  }
  removeRow(world.get(stores), store)
})
