import { on, ApiError } from '../api'
import { staff, type Staff } from '../records/institution'
import { decrypt } from '../signInKey'
import { defineRecords, type World } from '../world'

/**
 * All tokens that were created. An ended token keeps its user, because the app may report a sign-in after the user has
 * signed out.
 */
export const tokens = defineRecords(() => new Map<string, { userId: number; ended?: boolean }>())

/** Returns the id of the user who has signed in with a token, or 0 if the token is unknown or has ended. */
export function getSignedInUserId(world: World, authorization = ''): number {
  const token = world.get(tokens).get(authorization)
  return token && !token.ended ? token.userId : 0
}

/** Every response contains this number. When it changes, the app reloads the permissions of the user. */
export const permVersion = defineRecords(() => ({ number: 1 }))

/** Signs a user in. The app sends the returned token with each later request. */
export function createToken(world: World, user: Staff): { token: string } {
  const token = `Bearer ${crypto.randomUUID()}`
  world.get(tokens).set(token, { userId: user.id })
  return { token }
}

/**
 * Returns all accounts of a person. The accounts have the same mobile number, and each account belongs to another
 * institution.
 */
export const getAccounts = (world: World, user: Staff) =>
  world.get(staff).filter(it => it.mobile === user.mobile)

const maxWrongPasswords = 5
const lockDurationSeconds = 30 * 60
/**
 * The wrong passwords that were entered since the last correct one, by username. `time` is when the last one was
 * entered, in seconds.
 */
const wrongPasswords = defineRecords(() => new Map<string, { count: number; time: number }>())

/**
 * Throws if the password is wrong. Five wrong passwords lock the account for half an hour. During this time, even the
 * correct password is rejected.
 */
function checkPassword(world: World, { username, password }: Staff, enteredPassword?: string): void {
  const now = Date.now() / 1000
  const attempts = world.get(wrongPasswords)
  let { count, time } = attempts.get(username) ?? { count: 0, time: now }
  const isLockOver = count === maxWrongPasswords && now - time >= lockDurationSeconds
  if (isLockOver) count = 0

  // While the account is locked, the password isn't compared at all.
  if (count < maxWrongPasswords) {
    if (password === enteredPassword) {
      attempts.delete(username)
      return
    }
    count++
    time = now
    attempts.set(username, { count, time })
  }
  const lockSeconds = count === maxWrongPasswords ? Math.ceil(lockDurationSeconds - (now - time)) : 0
  const lockMinutes = Math.floor(lockSeconds / 60)
  const lockCountdown = `${lockMinutes}:${String(lockSeconds % 60).padStart(2, '0')}`
  throw new ApiError('A0211', '密码错误', { errorCount: count, lockCountdown, lockMinutes, lockSeconds })
}

on.post(
  'erp-auth/oauth/token',
  ({ world, params }) => {
    if (params.grant_type === 'one_click') {
      // A real token is created by the mobile carrier, who knows the phone number. In the stand-in, the token is the
      // phone number itself.
      const user = world.get(staff).find(it => it.mobile === params.loginToken && it.status)
      if (!user) throw new ApiError('A0205', '该手机号尚未开通账号，请使用账号密码登录')
      return createToken(world, user)
    }
    const username = decrypt(params.username)
    const password = decrypt(params.password)
    const user = world.get(staff).find(it => it.username === username)
    if (!user) throw new ApiError('A0201', '账号不存在')
    if (!user.status) throw new ApiError('A0202', '账号已停用，请联系管理员')
    checkPassword(world, user, password)
    return createToken(world, user)
  },
  { open: true },
)

on.delete('erp-auth/oauth/logout', ({ world, headers }) => {
  world.get(tokens).get(headers.authorization!)!.ended = true
})

/** The user has scanned the QR code on the sign-in page of the PC console. */
on.post('erp-auth/token/generateByCode', () => {})

on.post('erp-auth/token/generateBySwitchTenant', ({ world, userId, params }) => {
  const user = world.get(staff).find(it => it.id === userId)!
  const accounts = getAccounts(world, user)
  const account = accounts.find(it => it.tenantId === Number(params.tenantId))
  if (!account) throw new ApiError('A0400', '您没有该机构的账号')
  for (const userAccount of accounts) userAccount.currSwitchTenantId = account.tenantId
  return createToken(world, account)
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
      world.get(wrongPasswords).delete(account.username)
    }
  },
  { open: true },
)
