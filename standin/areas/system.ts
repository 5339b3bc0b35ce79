import dayjs from 'dayjs'
import type { UserInfo, UserLoginRecord } from '@/common/api/types/system'
import { version } from '../../package.json'
import { on, getPage, type ApiCall } from '../api'
import { addMissingFields } from '../records/forms'
import {
  getManagedStores,
  getPerms,
  positions,
  regions,
  roles,
  staff,
  stores,
  toStoreTree,
  tenants,
  type Staff,
} from '../records/institution'
import { defineRecords, type World } from '../world'
import { getAccounts, tokens } from './auth'

const findById = <T extends { id: number }>(records: T[], id: unknown) =>
  records.find(it => it.id === Number(id))

/** Returns the data of the signed-in user that the app loads at its start. */
function toUserInfo(world: World, user: Staff): UserInfo & { tenantName?: string } {
  const accounts = getAccounts(world, user)
  return {
    id: user.id,
    username: user.username,
    nickname: user.nickname,
    mobile: user.mobile,
    avatar: user.avatar ?? `/standin/picture/${user.nickname}.png`,
    positionName: findById(world.get(positions), user.positionId)?.name,
    roles: user.roleIds.map(id => findById(world.get(roles), id)!.code),
    perms: getPerms(world, user),
    tenantId: user.tenantId,
    tenantName: findById(world.get(tenants), user.tenantId)?.name,
    currSwitchTenantId: user.currSwitchTenantId,
    canSwitchTenant: accounts.length > 1,
    switchTenantUserId: accounts[0]!.id,
    merchantId: 9001,
    groupId: 1,
    groupName: findById(world.get(tenants), user.tenantId)?.name,
    regionId: user.regionId ?? '',
    regionName: findById(world.get(regions), user.regionId)?.name ?? '全部',
    storeId: user.storeId ?? '',
    storeName: findById(world.get(stores), user.storeId)?.name ?? '全部',
    voIp: `standin-${user.id}`,
    isFirstLogin: user.isFirstLogin,
  }
}

on.get('erp-system/v1/users/me', ({ world, userId }) =>
  addMissingFields('user', toUserInfo(world, findById(world.get(staff), userId)!)),
)

/** The institutions to which the user can switch. */
on.get('erp-system/v1/users/platform/{userId}/manageTenants', ({ world, userId, params }) =>
  getAccounts(world, findById(world.get(staff), params.userId)!).map(account => ({
    value: account.tenantId,
    label: findById(world.get(tenants), account.tenantId)?.name,
    loginTime: dayjs().subtract(account.id, 'hour').format('YYYY-MM-DD HH:mm'),
    checked: account.id === userId,
  })),
)

const allStoresOption = { value: null, label: '全部', children: [] }
on.get('erp-system/v1/stores/getManageStoreList', ({ world, userId }) => [
  allStoresOption,
  ...toStoreTree(world, getManagedStores(world, userId)),
])
on.get('erp-system/v1/stores/getGroupStores', ({ world }) => toStoreTree(world, world.get(stores)))

/** The installed web package is always up to date. */
on.get('erp-system/v1/app/getHotUpdateInfo', () => ({ version, appUrl: '' }), { open: true })

/** The menus that users have put on home, by the id of the user. */
const homeMenus = defineRecords(() => new Map<number, object[]>())
on.get('erp-system/v1/userIndexMenuSet/{userId}/getIndexMenuSet', ({ world, userId }) => {
  const menuList = world.get(homeMenus).get(userId)
  return { isSetMenu: !!menuList, menuList: menuList ?? [] }
})
on.put('erp-system/v1/userIndexMenuSet/saveIndexMenuSet', ({ world, userId, params }) => {
  world.get(homeMenus).set(userId, [...(params as unknown as object[])])
})

/**
 * The sign-ins of all users, the latest first. The administrator has used 23 devices, and the first device most often.
 */
const loginRecords = defineRecords(() =>
  Array.from({ length: 35 }, (_, index): UserLoginRecord & { userId?: number } => {
    const device = index < 23 ? index : 0
    return {
      userId: 1,
      deviceType: ['android', 'ios', 'pc'][device % 3]!,
      deviceName: ['Redmi K60', 'iPhone 14', 'Windows 11'][device % 3]!,
      deviceUuid: `device-${device}`,
      loginTime: dayjs()
        .subtract(index * 25, 'hour')
        .format('YYYY-MM-DD HH:mm:ss'),
      loginCity: '浙江 杭州 西湖',
      loginIp: `203.0.113.${index + 10}`,
      loginVersion: version,
    }
  }),
)
const getLoginRecords = ({ world, userId }: ApiCall) =>
  world.get(loginRecords).filter(it => it.userId === userId)
/**
 * Saves a sign-in or sign-out that the app reports. The app sends a sign-out without the token of the user, so its
 * record has no user.
 */
on.post(
  'erp-system/v1/userLoginRecord/save',
  ({ world, headers, params }) => {
    const token = world.get(tokens).get(headers.authorization ?? '')
    const loginTime = dayjs().format('YYYY-MM-DD HH:mm:ss')
    world.get(loginRecords).unshift({ ...(params as UserLoginRecord), loginTime, userId: token?.userId })
  },
  { open: true },
)
/** The devices of the user, each with its latest sign-in. */
on.post('erp-system/v1/userLoginRecord/pageList', call => {
  const recordByDevice = new Map<string, UserLoginRecord>()
  // Later records replace earlier ones, so that the latest sign-in of each device remains.
  for (const record of getLoginRecords(call).toReversed()) recordByDevice.set(record.deviceUuid, record)
  const latestRecords = [...recordByDevice.values()].sort((a, b) => b.loginTime.localeCompare(a.loginTime))
  return getPage(latestRecords, call.params)
})
/** All sign-ins on one device. */
on.post('erp-system/v1/userLoginRecord/detailedPageList', call => {
  const { deviceUuid } = call.params
  const recordsOfDevice = getLoginRecords(call).filter(record => record.deviceUuid === deviceUuid)
  return getPage(recordsOfDevice, call.params)
})
