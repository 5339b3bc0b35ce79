import { on, paged, Refusal } from '../api'
import { kind, type World } from '../world'

interface Account {
  id: number
  username: string
  password: string
  nickname: string
  roles: string[]
  perms: string[]
}

export const accounts = kind((): Account[] => [
  { id: 1, username: 'admin', password: 'admin123', nickname: '陈立', roles: ['ROOT'], perms: [] },
])

const tokens = kind(() => new Map<string, number>())

export const signedInUser = (world: World, authorization: string) => world.of(tokens).get(authorization) ?? 0

export function addToken(world: World, userId: number): string {
  const token = `Bearer ${crypto.randomUUID()}`
  world.of(tokens).set(token, userId)
  return token
}

on.post(
  'erp-auth/oauth/token',
  ({ world, params }) => {
    const account = world
      .of(accounts)
      .find(it => it.username === params.username && it.password === params.password)
    if (!account) throw new Refusal('A0210', '用户名或密码错误')
    return { token: addToken(world, account.id) }
  },
  { open: true },
)

/** For tests and developers: a token without a password. */
on.post(
  'standin/signIn',
  ({ world, params }) => {
    const account = world.of(accounts).find(it => it.username === params.username)
    return account && addToken(world, account.id)
  },
  { open: true },
)

interface LoginRecord {
  deviceType: string
  deviceName: string
  deviceUuid: string
  loginTime: string
  loginCity: string
  loginIp: string
  loginVersion: string
}

export const loginRecords = kind((): LoginRecord[] =>
  Array.from({ length: 23 }, (_, at) => ({
    deviceType: ['android', 'ios', 'pc'][at % 3]!,
    deviceName: ['Redmi K60', 'iPhone 14', 'Windows 11'][at % 3]!,
    deviceUuid: `device-${at % 3}`,
    loginTime: `2026-12-${String(22 - (at % 20)).padStart(2, '0')} 09:${String(10 + at).padStart(2, '0')}:00`,
    loginCity: '浙江 杭州',
    loginIp: `10.0.0.${at + 1}`,
    loginVersion: '2.10.41',
  })),
)

on.post('erp-system/v1/userLoginRecord/pageList', ({ world, params }) =>
  paged(world.of(loginRecords), params),
)
on.post('erp-system/v1/userLoginRecord/detailedPageList', ({ world, params }) =>
  paged(
    world.of(loginRecords).filter(record => record.deviceUuid === params.deviceUuid),
    params,
  ),
)
