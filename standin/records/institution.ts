import type { TreeNode } from '@/common/api/types/common'
import { EnabledStatus, ManagedScope, type StoreRecord } from '@/common/api/types/system'
import { defineRecords, type World } from '../world'

/** An institution. A person who works for several has an account with the same mobile number in each. */
export interface Tenant {
  id: number
  name: string
}

export interface Region {
  id: number
  code: string
  name: string
  description: string
  /** An empty text means that the status has not been set yet. */
  status: 0 | 1 | ''
  /** The institution of the region. Not set for the sample regions, which belong to institution 1. */
  tenantId?: number
}

/**
 * A store. Stores that were added or edited on the phone also have the other fields of the form. For the sample stores, the
 * details are computed when the store is loaded.
 */
export interface Store extends Partial<StoreRecord> {
  id: number
  code: string
  name: string
  fullName: string
  regionId: number
  provinceCode: string
  provinceName: string
  cityCode: string
  cityName: string
  areaCode: string
  areaName: string
  detailAddress: string
  hotline: string
  status: 0 | 1
  tenantId?: number
}

export interface Role {
  id: number
  code: string
  name: string
  perms: string[]
}

export interface Staff {
  id: number
  tenantId: number
  username: string
  password: string
  nickname: string
  mobile: string
  /** The next three fields are missing until a user has saved the form of the staff member. */
  email?: string
  tel?: string
  businessCardPosition?: string
  /** Missing until the staff member has uploaded a photo. */
  avatar?: string
  positionId: number
  /** Null means that the staff member works for all regions. */
  regionId: number | null
  /** Null means that the staff member works for all stores of the region. */
  storeId: number | null
  roleIds: number[]
  /** What the staff member manages. `regionIds` is only used for regions, `storeIds` only for stores. */
  manages: { type: ManagedScope; regionIds: number[]; storeIds: number[] }
  isAdvisor: 0 | 1
  isShareRanking: 0 | 1
  status: 0 | 1
  isFirstLogin?: boolean
  /** Permissions that a test has set. They replace those of the roles. */
  perms?: string[]
  /** The institution to which the user has switched. */
  currSwitchTenantId?: number
}

export const tenants = defineRecords((): Tenant[] => [
  { id: 1, name: '和远汽车集团' },
  { id: 2, name: '和远汽车华南公司' },
])

/** In the form of a staff member, this id means "all regions". */
export const allRegionsId = 1
const [eastRegionId, southRegionId] = [11, 12]
export const regions = defineRecords((): Region[] => [
  { id: eastRegionId, code: 'HD', name: '华东大区', description: '浙江、江苏、上海', status: 1 },
  { id: southRegionId, code: 'HN', name: '华南大区', description: '广东、福建', status: 1 },
])

/** The sample stores. `code` is the code of the district. */
const sampleStores: [
  regionId: number,
  code: string,
  province: string,
  city: string,
  area: string,
  road: string,
][] = [
  [eastRegionId, '330106', '浙江省', '杭州市', '西湖区', '古墩路 588 号'],
  [eastRegionId, '330108', '浙江省', '杭州市', '滨江区', '江南大道 3850 号'],
  [eastRegionId, '330212', '浙江省', '宁波市', '鄞州区', '鄞县大道 1299 号'],
  [eastRegionId, '330304', '浙江省', '温州市', '瓯海区', '瓯海大道 966 号'],
  [eastRegionId, '320115', '江苏省', '南京市', '江宁区', '双龙大道 1688 号'],
  [eastRegionId, '320508', '江苏省', '苏州市', '姑苏区', '人民路 2350 号'],
  [eastRegionId, '310114', '上海市', '上海市', '嘉定区', '曹安公路 4588 号'],
  [southRegionId, '440113', '广东省', '广州市', '番禺区', '番禺大道北 555 号'],
  [southRegionId, '440306', '广东省', '深圳市', '宝安区', '宝安大道 4018 号'],
  [southRegionId, '440605', '广东省', '佛山市', '南海区', '桂澜北路 26 号'],
  [southRegionId, '441900', '广东省', '东莞市', '', '南城街道莞太路 111 号'],
  [southRegionId, '350206', '福建省', '厦门市', '湖里区', '枋湖北二路 888 号'],
]

/** All stores. The sample stores have the ids 101 to 112. */
export const stores = defineRecords((): Store[] =>
  sampleStores.map(([regionId, code, provinceName, cityName, areaName, detailAddress], index) => {
    const name = `${cityName.slice(0, 2)}${areaName.slice(0, 2) || '南城'}店`
    return {
      id: 101 + index,
      code: `HY${101 + index}`,
      name,
      fullName: `和远二手车${name}`,
      regionId,
      provinceCode: `${code.slice(0, 2)}0000`,
      provinceName,
      cityCode: `${code.slice(0, 4)}00`,
      cityName,
      areaCode: areaName && code,
      areaName,
      detailAddress,
      hotline: `0571-8820${6101 + index}`,
      status: EnabledStatus.enabled,
    }
  }),
)

const positionNames = ['总经理', '大区经理', '店长', '销售顾问', '评估师', '财务专员']
/** The ids of the positions that decide approvals. Higher ids are other positions. */
export const PositionId = { generalManager: 1, regionManager: 2, storeManager: 3 } as const
export const positions = defineRecords(() => positionNames.map((name, index) => ({ id: index + 1, name })))

const splitCodes = (codes: string) => codes.split(/\s+/)
const salesPerms = splitCodes(`vehicle:manage vehicle:share vehicle:sales_pricing
  vehicle:add_quotation_prices clew:manage clew:manage:sale sale_lead:add sale_lead:followup customer:manage customer:add order:manage order:manage:purchase
  order:manage:sale purchaseorder:add purchaseorder:edit purchaseorder:apply purchaseorder:apply_payment
  purchaseorder:apply_return saleorder:add saleorder:edit saleorder:apply saleorder:apply_receive_payment
  saleorder:apply_return`)
const storePerms = splitCodes(`vehicle:add vehicle:put_on common:purchase_price:view
  vehicle:edit vehicle:video vehicle:cost_apply vehicle:overdue_remark vehicle:quick_move_stock
  vehicle:quick_in_stock vehicle:in_stock vehicle:quick_out_stock vehicle:return_stock vehicle:put_off
  vehicle:scrapped_set vehicle:scrapped_set_cancel vehicle:evaluate_detect
  vehicle:query_evaluate_detect_report vehicle:cover_plate common:internal_price:view
  clew:manage:purchase purchase_lead:add purchase_lead:followup purchase_lead:distribute
  sale_lead:distribute ticket:manage ticket:add ticket:followup
  purchaseorder:cancel purchaseorder:payment:apply purchaseorder:apply_transfer saleorder:delete
  saleorder:collection:apply saleorder:apply_transfer auction:manage approval:manage ticket:detect ticket:edit
  ticket:distribute ticket:quotation ticket:notice_valuation ticket:valuation ticket:clew:view
  vehicle:query_opportunity customer:convert_clue finance_product:manage`)
const financePerms = splitCodes(
  `vehicle:manage order:manage order:manage:purchase order:manage:sale purchaseorder:payment:apply
  saleorder:collection:apply finance:manage finance:manage:purchase finance:manage:sale finance:payment:process
  finance:collection:process approval:manage`,
)

export const roles = defineRecords((): Role[] => [
  { id: 1, code: 'ROOT', name: '系统管理员', perms: ['common:point:query'] },
  { id: 2, code: 'STORE', name: '门店管理', perms: [...salesPerms, ...storePerms] },
  { id: 3, code: 'SALES', name: '销售', perms: salesPerms },
  { id: 4, code: 'FINANCE', name: '财务', perms: financePerms },
])
/** The id of the role for administrators. They have all permissions. */
export const rootRoleId = 1
const storeManagementRoleId = 2
/** The role of new staff members by their position. Positions that aren't listed get the role for store management. */
const roleIdsByPosition: Record<string, number> = { 总经理: rootRoleId, 销售顾问: 3, 财务专员: 4 }

/** Returns the roles and stores of a new staff member. An administrator can change them later. */
export function getInitialPermissions(
  positionId: number,
  regionId: number | null,
  storeId: number | null,
): Pick<Staff, 'roleIds' | 'manages'> {
  const roleId = roleIdsByPosition[positionNames[positionId - 1]!] ?? storeManagementRoleId
  return { roleIds: [roleId], manages: getInitialScope(regionId, storeId) }
}

/** Returns what a new staff member manages: their store, all stores of their region, or the whole institution. */
function getInitialScope(regionId: number | null, storeId: number | null): Staff['manages'] {
  if (storeId) return { type: ManagedScope.stores, regionIds: [], storeIds: [storeId] }
  if (regionId) return { type: ManagedScope.regions, regionIds: [regionId], storeIds: [] }
  return { type: ManagedScope.institution, regionIds: [], storeIds: [] }
}

/**
 * The sample staff members. Their passwords are the username followed by "123". The last value is the id of a store, or
 * of a region if the person works for all its stores.
 */
const sampleStaff: [nickname: string, username: string, position: string, storeOrRegionId?: number][] = [
  ['陈立', 'admin', '总经理'],
  ['周婷', 'sales', '销售顾问', 101],
  ['许文博', 'xuwenbo', '大区经理', eastRegionId],
  ['罗嘉欣', 'luojiaxin', '大区经理', southRegionId],
  ['沈国强', 'shenguoqiang', '店长', 101],
  ['方雨晴', 'fangyuqing', '评估师', 101],
  ['董浩然', 'donghaoran', '店长', 102],
  ['蒋思远', 'jiangsiyuan', '销售顾问', 102],
  ['傅建军', 'fujianjun', '店长', 103],
  ['叶子涵', 'yezihan', '销售顾问', 103],
  ['潘晓东', 'panxiaodong', '店长', 104],
  ['顾明慧', 'guminghui', '店长', 105],
  ['吴新宇', 'newcomer', '销售顾问', 105],
  ['钱佳怡', 'qianjiayi', '店长', 106],
  ['严俊杰', 'yanjunjie', '店长', 107],
  ['曹雪梅', 'caoxuemei', '财务专员', eastRegionId],
  ['梁志伟', 'liangzhiwei', '店长', 108],
  ['何咏琪', 'heyongqi', '销售顾问', 108],
  ['邓伟雄', 'dengweixiong', '店长', 109],
  ['冯宝仪', 'fengbaoyi', '店长', 110],
  ['谭耀文', 'tanyaowen', '店长', 111],
  ['郑海燕', 'zhenghaiyan', '店长', 112],
  ['黎梓轩', 'lizixuan', '评估师', 112],
  ['林晓', 'linxiao', '大区经理', eastRegionId],
  ['林晓', 'linxiao-south', '大区经理', southRegionId],
]

/**
 * All staff members. The sample ones have the ids 1 to 25: 1 is the administrator, 2 a sales consultant, 13 signs in
 * for the first time, and 24 works for two institutions (25 is the second account).
 */
export const staff = defineRecords((world): Staff[] =>
  sampleStaff.map(([nickname, username, position, storeOrRegionId], index) => {
    const store = world.get(stores).find(it => it.id === storeOrRegionId)
    const regionId = store?.regionId ?? storeOrRegionId ?? null
    const positionId = positionNames.indexOf(position) + 1
    return {
      id: index + 1,
      tenantId: username === 'linxiao-south' ? 2 : 1,
      username,
      password: `${username}123`,
      nickname,
      mobile: username === 'linxiao-south' ? '13805710024' : `138057100${String(index + 1).padStart(2, '0')}`,
      positionId,
      regionId,
      storeId: store?.id ?? null,
      ...getInitialPermissions(positionId, regionId, store?.id ?? null),
      isAdvisor: position === '销售顾问' ? 1 : 0,
      isShareRanking: 1,
      status: EnabledStatus.enabled,
      isFirstLogin: username === 'newcomer',
    }
  }),
)

/** Returns the permissions of a user: those of their roles, or those that a test has set. */
export function getPerms(world: World, user: Staff): string[] {
  if (user.perms) return user.perms
  const userRoles = world.get(roles).filter(role => user.roleIds.includes(role.id))
  return userRoles.flatMap(role => role.perms)
}

/** Returns the permissions from `codes` that a user has. Administrators have all permissions. */
export function filterPerms(world: World, userId: number, codes: string[]): string[] {
  const user = world.get(staff).find(it => it.id === userId)
  if (!user) return []
  if (user.roleIds.includes(rootRoleId)) return codes
  const userPerms = getPerms(world, user)
  return codes.filter(code => userPerms.includes(code))
}

/** Whether a user may see the purchase prices and profits of cars. */
export const canSeePrices = ({ world, userId }: { world: World; userId: number }) =>
  filterPerms(world, userId, ['common:purchase_price:view']).length > 0

/** Returns the institution whose regions and stores a user sees. Institution 2 uses those of institution 1. */
export function getGroupId(world: World, userId: number): number | undefined {
  const tenantId = world.get(staff).find(it => it.id === userId)?.tenantId
  return tenantId === 2 ? 1 : tenantId
}

/**
 * Leaves out the regions or stores that don't belong to the institution of the user. The sample regions and stores have
 * no `tenantId`, because they belong to institution 1.
 */
export const filterByInstitution = <Item extends Region | Store>(
  world: World,
  userId: number,
  items: Item[],
) => items.filter(({ tenantId = 1 }) => tenantId === getGroupId(world, userId))

/** Returns the stores that a user manages. In lists, users see only the records of these stores. */
export function getManagedStores(world: World, userId: number): Store[] {
  const managedScope = world.get(staff).find(it => it.id === userId)?.manages
  return filterByInstitution(world, userId, world.get(stores)).filter(store => {
    if (managedScope?.type === ManagedScope.regions) return managedScope.regionIds.includes(store.regionId)
    return managedScope?.type === ManagedScope.institution || managedScope?.storeIds.includes(store.id)
  })
}

/** Returns the ids and names of a store and its region, with the field names that all records use. */
export function getStoreWithRegion(world: World, storeId: unknown) {
  const store = world.get(stores).find(it => it.id === Number(storeId))
  const region = world.get(regions).find(it => it.id === store?.regionId)
  return { storeId: store?.id, storeName: store?.name, regionId: region?.id, regionName: region?.name }
}

/** Converts stores to the options of a picker, grouped by region. */
export const toStoreTree = (world: World, selectableStores: Store[]): TreeNode[] =>
  world
    .get(regions)
    .map(({ id, name }) => ({
      value: id,
      label: name,
      children: selectableStores
        .filter(it => it.regionId === id)
        .map(store => ({ value: store.id, label: store.name })),
    }))
    .filter(region => region.children.length)
