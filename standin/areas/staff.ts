import type { TreeNode } from '@/common/api/types/common'
import {
  ManagedScope,
  type ManageableStores,
  type ManageableStoresForm,
  type RegionForm,
  type StaffDetail,
  type StaffForm,
  type StoreRecord,
  type StoreRow,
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
  filterByInstitution,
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

/** The staff of the institution to which the user belongs. */
const getColleagues = ({ world, userId }: ApiCall) => {
  const tenantId = world.get(staff).find(it => it.id === userId)?.tenantId
  return world.get(staff).filter(it => it.tenantId === tenantId)
}
/** The stores and regions of the dealer group to which the user belongs. */
const getGroupStores = ({ world, userId }: ApiCall) => filterByInstitution(world, userId, world.get(stores))
const getGroupRegions = ({ world, userId }: ApiCall) => filterByInstitution(world, userId, world.get(regions))

/** Finds a record by its id. Throws if there is none. */
function getById<Row extends { id: number }>(rows: Row[], id: unknown): Row {
  const row = rows.find(it => it.id === Number(id))
  if (!row) throw new ApiError('A0400', '记录不存在')
  return row
}
const findName = (rows: { id: number; name: string }[], id: unknown) =>
  rows.find(it => it.id === Number(id))?.name
const toOption = ({ id, name }: { id: number; name: string }): TreeNode => ({ value: id, label: name })

/** Returns the requested page of rows, and the number of all rows. These endpoints return both inside of `data`. */
function toListWithTotal<Row>(rows: Row[], { pageNum, pageSize }: ApiCall['params']) {
  const from = (Number(pageNum) - 1) * Number(pageSize)
  return { list: rows.slice(from, from + Number(pageSize)), total: rows.length }
}

/** Removes the row with the same id from a list. */
function removeRow<Row extends { id: number }>(rows: Row[], { id }: Row): void {
  const position = rows.findIndex(it => it.id === id)
  rows.splice(position, 1)
}

/**
 * Creates the sample records that contain names of staff members, such as cars and leads. Sample records are created
 * when they are first needed. Without this call, they would be different after a staff member was changed or deleted.
 */
function createRecordsOfStaff(world: World): void {
  for (const records of [cars, customers, purchaseLeads, saleLeads, tickets, purchaseOrders, saleOrders]) {
    world.get<unknown>(records)
  }
}

// Staff members and their accounts

const system = 'erp-system/v1'

on.get(`${system}/staffs/page`, call => {
  const { keywords = '', regionId, storeId } = call.params
  const rows = getColleagues(call)
    .filter(
      member =>
        [member.nickname, member.mobile, member.username].some(text => text.includes(keywords)) &&
        (!regionId || member.regionId === Number(regionId)) &&
        (!storeId || member.storeId === Number(storeId)),
    )
    .map(member => ({
      id: member.id,
      nickname: member.nickname,
      mobile: member.mobile,
      status: member.status,
      storeName: findName(call.world.get(stores), member.storeId) ?? '全部门店',
    }))
  return toListWithTotal(rows.toReversed(), call.params)
})

/** Returns the names of the regions or stores that a staff member manages, for example ["华东大区/西湖店"]. */
function getManagedNames(world: World, { manages: managedStores }: Staff): string[] {
  const { type, regionIds, storeIds } = managedStores
  if (type === ManagedScope.institution) return ['全部门店']
  if (type === ManagedScope.regions) {
    return regionIds.map(id => findName(world.get(regions), id)).filter(name => name !== undefined)
  }
  return world
    .get(stores)
    .filter(store => storeIds.includes(store.id))
    .map(store => `${findName(world.get(regions), store.regionId)}/${store.name}`)
}

on.get(`${system}/staffs/{id}/detail`, (call): StaffDetail => {
  const { world, params } = call
  const user = getById(getColleagues(call), params.id)
  return addMissingFields('staff', {
    ...user,
    password: undefined,
    positionName: findName(world.get(positions), user.positionId),
    regionName: findName(world.get(regions), user.regionId) ?? '全部',
    shareRanking: user.isShareRanking ? user.id : null,
    regionStoreNames: getManagedNames(world, user),
    roleNameList: world
      .get(roles)
      .filter(role => user.roleIds.includes(role.id))
      .map(role => role.name),
  })
})

on.get(`${system}/staffs/{id}/form`, (call): StaffForm => {
  const user = getById(getColleagues(call), call.params.id)
  const { id, username, nickname, mobile, positionId, storeId, isAdvisor, isShareRanking, status } = user
  const { email, tel, businessCardPosition } = user
  return addMissingFields('staff', {
    id,
    username,
    nickname,
    mobile,
    positionId,
    storeId,
    isAdvisor,
    isShareRanking,
    status,
    email,
    tel,
    businessCardPosition,
    regionId: user.regionId ?? allRegionsId,
  })
})

/**
 * Returns the fields of a staff member from the form. Throws if the username is already used, because users sign in
 * with it.
 */
function toStaffFields({ world, params }: ApiCall, id?: number) {
  const form = params as StaffForm
  if (world.get(staff).some(it => it.username === form.username && it.id !== id)) {
    throw new ApiError('A0400', '登录名已存在')
  }
  const regionId = Number(form.regionId) === allRegionsId ? null : Number(form.regionId)
  const { username, nickname, mobile, email, tel, businessCardPosition } = form
  return {
    username,
    nickname,
    mobile,
    email,
    tel,
    businessCardPosition,
    regionId,
    // Only staff members with a region can belong to a single store.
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
  for (const token of world.get(tokens).values()) {
    if (token.userId === id) token.ended = true
  }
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
    regionIds: type === ManagedScope.regions ? regionIds.map(Number) : [],
    storeIds: type === ManagedScope.stores ? storeIds.map(Number) : [],
  }
})

// Regions, which group the stores

on.get(`${system}/regions/select`, call => {
  const options = getGroupRegions(call).map(toOption)
  return Number(call.params.hasAll) ? [{ value: allRegionsId, label: '全部' }, ...options] : options
})
on.get(`${system}/regions/exists`, call => getGroupRegions(call).length > 0)
on.get(`${system}/regions/app/page`, call => toListWithTotal(getGroupRegions(call).toReversed(), call.params))
on.get(`${system}/regions/{id}/form`, call => getById(getGroupRegions(call), call.params.id))

/** Returns the fields of a region from the form. The status may be empty. */
const toRegionFields = ({ name, code, description, status }: RegionForm) => ({
  name,
  code,
  description,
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
  const { world, params } = call
  const region = getById(getGroupRegions(call), params.ids)
  if (world.get(stores).some(it => it.regionId === region.id)) {
    throw new ApiError('A0400', '大区下还有门店，不能删除')
  }
  removeRow(world.get(regions), region)
})

// The stores of the dealer group

// The options in the form of a store: how the group got the store, its type, its department and its main manufacturer
const features = ['原有店', '新建店', '收购店', '托管']
const storeTypes = ['标准4s店', '3s店', '其它']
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

/** Creates the details of a sample store, for example its brands and photos. `index` makes the stores different. */
function createStoreDetails(world: World, store: Store, index: number): Partial<StoreRecord> {
  const mainBrands = [index, index + 4].map(position => brands[position % brands.length]!)
  const company = withCodes(companies)[index % companies.length]!
  const division = withCodes(divisions)[index % divisions.length]!
  const manager = world.get(staff).find(it => it.storeId === store.id)
  return {
    feature: (index % features.length) + 1,
    type: (index % storeTypes.length) + 1,
    mainBrandCompanyCode: company.code,
    mainBrandCompanyName: company.name,
    mainBrandIds: mainBrands.map(({ id }) => id),
    mainBrands: JSON.stringify(mainBrands.map(({ id, name }) => ({ id, name }))),
    brandDivisionCode: division.code,
    brandDivisionName: division.name,
    viewCarProvinceCode: store.provinceCode,
    viewCarProvinceName: store.provinceName,
    viewCarCityCode: store.cityCode,
    viewCarCityName: store.cityName,
    viewCarAreaCode: store.areaCode,
    viewCarAreaName: store.areaName,
    viewCarStreet: store.detailAddress,
    isRetailStore: index % 4 ? 1 : 0,
    coverPicUrl: `/standin/picture/${store.name}门店.png`,
    doorPicUrl: `/standin/picture/${store.name}门头.png`,
    showroomPicUrl: `/standin/picture/${store.name}展厅.png`,
    morePicUrls: [],
    chargePersonName: manager?.nickname,
    chargePersonTel: manager?.mobile,
    profile: `${store.fullName}，看车请提前预约。`,
  }
}

/** The details of the sample stores, by the id of the store. */
const storeDetails = defineRecords(world => {
  const details = world
    .get(stores)
    .map((store, index) => [store.id, createStoreDetails(world, store, index)] as const)
  return new Map(details)
})

/** Returns a store with all fields that its screen shows: the details, and the names of the codes. */
function toStoreRecord({ world }: ApiCall, store: Store): StoreRecord {
  const record = { ...world.get(storeDetails).get(store.id), ...store } as StoreRecord
  const mainBrands = JSON.parse(record.mainBrands || '[]') as { name: string }[]
  return {
    ...record,
    regionName: findName(world.get(regions), store.regionId),
    featureName: features[Number(record.feature) - 1],
    typeName: storeTypes[Number(record.type) - 1],
    mainBrandNames: mainBrands.map(({ name }) => name).join('，'),
    videoId: record.video?.videoId,
  }
}

/** Converts a store to a row in the list of stores. */
function toStoreRow(call: ApiCall, store: Store): StoreRow {
  const { id, name, status, regionName, detailAddress, mainBrandNames } = toStoreRecord(call, store)
  return {
    id: id!,
    storeName: name,
    status,
    regionName: regionName!,
    detailAddress: detailAddress!,
    mainBrandNameList: mainBrandNames ? mainBrandNames.split('，') : [],
  }
}

on.get(`${system}/stores/app/page`, call => {
  const rows = getGroupStores(call)
    .toReversed()
    .map(store => toStoreRow(call, store))
  return toListWithTotal(rows, call.params)
})
on.get(`${system}/stores/{id}`, call => toStoreRecord(call, getById(getGroupStores(call), call.params.id)))

const toStoreFields = ({ params }: ApiCall) => ({ ...params, regionId: Number(params.regionId) })
on.post(`${system}/stores`, call => {
  const { world, userId } = call
  const { manages } = getById(world.get(staff), userId)
  const id = world.nextId()
  // Creates the details of the sample stores now, if they don't exist yet. The new store must not get such details.
  world.get(storeDetails)
  world.get(stores).push({ ...(toStoreFields(call) as Store), id, tenantId: getGroupId(world, userId) })
  // A user who manages single stores also manages the stores that they create.
  if (manages.type === ManagedScope.stores) manages.storeIds.push(id)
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
  if (world.get(staff).some(it => it.storeId === store.id)) {
    throw new ApiError('A0400', '门店下还有员工，不能删除')
  }
  if (world.get(cars).some(car => Number(car.form.storeId) === store.id)) {
    throw new ApiError('A0400', '门店下还有车辆，不能删除')
  }
  removeRow(world.get(stores), store)
})
