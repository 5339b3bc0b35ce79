import type { TreeNode } from '@/common/api/types/common'
import { defineRecords, type World } from '../world'

/** An institution. One person may have an account in several: the same mobile number joins them. */
export interface Tenant {
  id: number
  name: string
}

export interface Region {
  id: number
  code: string
  name: string
  description: string
  /** Empty: nobody has decided yet. */
  status: 0 | 1 | ''
  /** Whose it is; those of the first start have none. */
  tenantId?: number
}

export interface Store {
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
  [field: string]: unknown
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
  positionId: number
  /** Null: all regions. */
  regionId: number | null
  /** Null: all stores of the region. */
  storeId: number | null
  roleIds: number[]
  /** What the account manages: 1 everything, 2 whole regions, 3 single stores. */
  manages: { type: 1 | 2 | 3; regionIds: number[]; storeIds: number[] }
  isAdvisor: 0 | 1
  isShareRanking: 0 | 1
  status: 0 | 1
  isFirstLogin?: boolean
  /** In place of the codes of the roles. */
  perms?: string[]
  /** The institution that the person last switched to. */
  currSwitchTenantId?: number
  [field: string]: unknown
}

export const tenants = defineRecords((): Tenant[] => [
  { id: 1, name: '和远汽车集团' },
  { id: 2, name: '和远汽车华南公司' },
])

/** The id 1 stands for all regions where a member of staff is given one. */
export const allRegionsId = 1
const [east, south] = [11, 12]
export const regions = defineRecords((): Region[] => [
  { id: east, code: 'HD', name: '华东大区', description: '浙江、江苏、上海', status: 1 },
  { id: south, code: 'HN', name: '华南大区', description: '广东、福建', status: 1 },
])

const places: [regionId: number, code: string, province: string, city: string, area: string, road: string][] =
  [
    [east, '330106', '浙江省', '杭州市', '西湖区', '古墩路 588 号'],
    [east, '330108', '浙江省', '杭州市', '滨江区', '江南大道 3850 号'],
    [east, '330212', '浙江省', '宁波市', '鄞州区', '鄞县大道 1299 号'],
    [east, '330304', '浙江省', '温州市', '瓯海区', '瓯海大道 966 号'],
    [east, '320115', '江苏省', '南京市', '江宁区', '双龙大道 1688 号'],
    [east, '320508', '江苏省', '苏州市', '姑苏区', '人民路 2350 号'],
    [east, '310114', '上海市', '上海市', '嘉定区', '曹安公路 4588 号'],
    [south, '440113', '广东省', '广州市', '番禺区', '番禺大道北 555 号'],
    [south, '440306', '广东省', '深圳市', '宝安区', '宝安大道 4018 号'],
    [south, '440605', '广东省', '佛山市', '南海区', '桂澜北路 26 号'],
    [south, '441900', '广东省', '东莞市', '', '南城街道莞太路 111 号'],
    [south, '350206', '福建省', '厦门市', '湖里区', '枋湖北二路 888 号'],
  ]

/** Ids 101 to 112. */
export const stores = defineRecords((): Store[] =>
  places.map(([regionId, code, provinceName, cityName, areaName, detailAddress], at) => {
    const name = `${cityName.slice(0, 2)}${areaName.slice(0, 2) || '南城'}店`
    return {
      id: 101 + at,
      code: `HY${101 + at}`,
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
      hotline: `0571-8820${6101 + at}`,
      status: 1,
    }
  }),
)

const positionNames = ['总经理', '大区经理', '店长', '销售顾问', '评估师', '财务专员']
export const positions = defineRecords(() => positionNames.map((name, at) => ({ id: at + 1, name })))

const perms = (codes: string) => codes.split(/\s+/)
const salesPerms = perms(`vehicle:manage vehicle:share vehicle:sales_pricing
  vehicle:add_quotation_prices clew:manage clew:manage:sale sale_lead:add sale_lead:followup customer:manage customer:add order:manage order:manage:purchase
  order:manage:sale purchaseorder:add purchaseorder:edit purchaseorder:apply purchaseorder:apply_payment
  purchaseorder:apply_return saleorder:add saleorder:edit saleorder:apply saleorder:apply_receive_payment
  saleorder:apply_return`)
const storePerms = perms(`vehicle:add vehicle:put_on common:purchase_price:view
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
const financePerms = perms(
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
const roleOfPosition: Record<string, number> = { 总经理: 1, 销售顾问: 3, 财务专员: 4 }

/** What a new account may do and manage until somebody says otherwise: what its position and its store ask for. */
export function getInitialPermissions(
  positionId: number,
  regionId: number | null,
  storeId: number | null,
): Pick<Staff, 'roleIds' | 'manages'> {
  const type = storeId ? 3 : regionId ? 2 : 1
  return {
    roleIds: [roleOfPosition[positionNames[positionId - 1]!] ?? 2],
    manages: { type, regionIds: type === 2 ? [regionId!] : [], storeIds: storeId ? [storeId] : [] },
  }
}

/** Everybody's password is the username and "123". The region stands in the store's place for those who work for all of it. */
const people: [nickname: string, username: string, position: string, place?: number][] = [
  ['陈立', 'admin', '总经理'],
  ['周婷', 'sales', '销售顾问', 101],
  ['许文博', 'xuwenbo', '大区经理', east],
  ['罗嘉欣', 'luojiaxin', '大区经理', south],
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
  ['曹雪梅', 'caoxuemei', '财务专员', east],
  ['梁志伟', 'liangzhiwei', '店长', 108],
  ['何咏琪', 'heyongqi', '销售顾问', 108],
  ['邓伟雄', 'dengweixiong', '店长', 109],
  ['冯宝仪', 'fengbaoyi', '店长', 110],
  ['谭耀文', 'tanyaowen', '店长', 111],
  ['郑海燕', 'zhenghaiyan', '店长', 112],
  ['黎梓轩', 'lizixuan', '评估师', 112],
  ['林晓', 'linxiao', '大区经理', east],
  ['林晓', 'linxiao-south', '大区经理', south],
]

/** Ids 1 to 25: 1 the administrator, 2 a salesperson, 13 signs in for the first time, 24 works for two institutions. */
export const staff = defineRecords((world): Staff[] =>
  people.map(([nickname, username, position, place], at) => {
    const store = world.get(stores).find(it => it.id === place)
    const regionId = store?.regionId ?? place ?? null
    const positionId = positionNames.indexOf(position) + 1
    return {
      id: at + 1,
      tenantId: username === 'linxiao-south' ? 2 : 1,
      username,
      password: `${username}123`,
      nickname,
      mobile: username === 'linxiao-south' ? '13805710024' : `138057100${String(at + 1).padStart(2, '0')}`,
      positionId,
      regionId,
      storeId: store?.id ?? null,
      ...getInitialPermissions(positionId, regionId, store?.id ?? null),
      isAdvisor: position === '销售顾问' ? 1 : 0,
      isShareRanking: 1,
      status: 1,
      isFirstLogin: username === 'newcomer',
    }
  }),
)

/** The codes of a user: those of the roles, or what a test has set. */
export function getPerms(world: World, user: Staff): string[] {
  const held = world.get(roles).filter(role => user.roleIds.includes(role.id))
  return user.perms ?? held.flatMap(role => role.perms)
}

/** Of some codes those that a user holds, as records carry them. The administrator holds all. */
export function filterPerms(world: World, userId: number, codes: string[]): string[] {
  const user = world.get(staff).find(it => it.id === userId)
  if (!user || user.roleIds.includes(1)) return user ? codes : []
  return codes.filter(code => getPerms(world, user).includes(code))
}

/** Whether a user may know what cars were bought for, and what they earn. */
export const canSeePrices = ({ world, userId }: { world: World; userId: number }) =>
  filterPerms(world, userId, ['common:purchase_price:view']).length > 0

/** Whose regions and stores a user works with: the first two institutions share theirs. */
export function getGroupId(world: World, userId: number): number | undefined {
  const tenantId = world.get(staff).find(it => it.id === userId)?.tenantId
  return tenantId === 2 ? 1 : tenantId
}

export const filterByGroup = <Place extends Region | Store>(world: World, userId: number, places: Place[]) =>
  places.filter(({ tenantId = 1 }) => tenantId === getGroupId(world, userId))

/** The stores that an account manages: nothing of the others reaches its lists. */
export function getManagedStores(world: World, userId: number): Store[] {
  const manages = world.get(staff).find(it => it.id === userId)?.manages
  return filterByGroup(world, userId, world.get(stores)).filter(store => {
    if (manages?.type === 2) return manages.regionIds.includes(store.regionId)
    return manages?.type === 1 || manages?.storeIds.includes(store.id)
  })
}

/** A store and its region, as records name them. */
export function getStoreWithRegion(world: World, storeId: unknown) {
  const store = world.get(stores).find(it => it.id === Number(storeId))
  const region = world.get(regions).find(it => it.id === store?.regionId)
  return { storeId: store?.id, storeName: store?.name, regionId: region?.id, regionName: region?.name }
}

/** Regions with their stores, as choices. */
export const toStoreTree = (world: World, shown: Store[]): TreeNode[] =>
  world
    .get(regions)
    .map(({ id, name }) => ({
      value: id,
      label: name,
      children: shown.filter(it => it.regionId === id).map(store => ({ value: store.id, label: store.name })),
    }))
    .filter(region => region.children.length)
