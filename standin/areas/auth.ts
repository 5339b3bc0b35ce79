import { on, ApiError } from '../api'
import { staff, type Staff } from '../records/institution'
import { decrypt } from '../signInKey'
import { defineRecords, type World } from '../world'

/** Every token given out. One that has ended still tells whose it was: the sign-out is recorded after it. */
export const tokens = defineRecords(() => new Map<string, { userId: number; ended?: boolean }>())

export function signedInUser(world: World, authorization = ''): number {
  const token = world.get(tokens).get(authorization)
  return token && !token.ended ? token.userId : 0
}

/** Raising it makes the app load the user's rights again with its next answer. */
export const permVersion = defineRecords(() => ({ number: 1 }))

export function addToken(world: World, user: Staff): { token: string } {
  const token = `Bearer ${crypto.randomUUID()}`
  world.get(tokens).set(token, { userId: user.id })
  return { token }
}

/** The accounts of one person, one for each institution. */
export const accountsOf = (world: World, user: Staff) =>
  world.get(staff).filter(it => it.mobile === user.mobile)

const maxErrors = 5
const lockTime = 30 * 60
/** By username: the wrong passwords since the last right one, and when the last was given. */
const errors = defineRecords(() => new Map<string, { count: number; time: number }>())

on.post(
  'erp-auth/oauth/token',
  ({ world, params }) => {
    if (params.grant_type === 'one_click') {
      // The carrier's token names the phone; here it is the number itself.
      const user = world.get(staff).find(it => it.mobile === params.loginToken && it.status)
      if (!user) throw new ApiError('A0205', '该手机号尚未开通账号，请使用账号密码登录')
      return addToken(world, user)
    }
    const [username, password] = [decrypt(params.username), decrypt(params.password)]
    const user = world.get(staff).find(it => it.username === username)
    if (!user) throw new ApiError('A0201', '账号不存在')
    if (!user.status) throw new ApiError('A0202', '账号已停用，请联系管理员')

    const now = Date.now() / 1000
    const tries = world.get(errors)
    let { count, time } = tries.get(user.username) ?? { count: 0, time: now }
    if (count === maxErrors && now - time >= lockTime) count = 0
    if (count < maxErrors) {
      if (user.password === password) {
        tries.delete(user.username)
        return addToken(world, user)
      }
      time = now
      tries.set(user.username, { count: ++count, time })
    }
    const lockSeconds = count === maxErrors ? Math.ceil(lockTime - (now - time)) : 0
    const lockMinutes = Math.floor(lockSeconds / 60)
    const lockCountdown = `${lockMinutes}:${String(lockSeconds % 60).padStart(2, '0')}`
    throw new ApiError('A0211', '密码错误', { errorCount: count, lockCountdown, lockMinutes, lockSeconds })
  },
  { open: true },
)

on.delete('erp-auth/oauth/logout', ({ world, headers }) => {
  world.get(tokens).get(headers.authorization!)!.ended = true
})

/** Confirms a sign-in of the PC console. */
on.post('erp-auth/token/generateByCode', () => {})

on.post('erp-auth/token/generateBySwitchTenant', ({ world, userId, params }) => {
  const accounts = accountsOf(
    world,
    world.get(staff).find(it => it.id === userId)!,
  )
  const account = accounts.find(it => it.tenantId === Number(params.tenantId))
  if (!account) throw new ApiError('A0400', '您没有该机构的账号')
  for (const each of accounts) each.currSwitchTenantId = account.tenantId
  return addToken(world, account)
})

on.put('erp-system/v1/users/app/password', ({ world, userId, params }) => {
  const user = world.get(staff).find(it => it.id === userId)!
  if (user.password !== params.oldPassword) throw new ApiError('A0400', '原密码不正确')
  user.password = params.newPassword
  user.isFirstLogin = false
})

on.post('erp-system/v1/users/sendResetPasswordVerifyCode', () => {}, { open: true })
on.put(
  'erp-system/v1/users/resetPassword',
  ({ world, params }) => {
    const accounts = world.get(staff).filter(it => it.mobile === params.phoneNumber)
    if (!accounts.length) throw new ApiError('A0400', '该手机号未绑定账号')
    if (params.verifyCode !== '1234') throw new ApiError('A0400', '验证码错误，演示环境为 1234')
    for (const account of accounts) {
      account.password = params.password
      world.get(errors).delete(account.username)
    }
  },
  { open: true },
)
