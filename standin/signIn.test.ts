import { constants, createPublicKey, publicEncrypt } from 'node:crypto'
import { beforeEach, expect, test, vi } from 'vitest'
import { settings } from '@/settings'
import { findRoute } from './api'
import { decrypt } from './signInKey'
import { World } from './world'
import './areas/auth'

const publicKey = createPublicKey({
  key: Buffer.from(settings.signInPublicKey, 'base64'),
  format: 'der',
  type: 'spki',
})
const encrypt = (text: string) =>
  publicEncrypt({ key: publicKey, padding: constants.RSA_PKCS1_PADDING }, Buffer.from(text)).toString(
    'base64',
  )

let world: World
beforeEach(() => void (world = new World()))
async function signIn(username: string, password: string) {
  const params = { username: encrypt(username), password: encrypt(password) }
  try {
    return await findRoute('POST', 'erp-auth/oauth/token')!.handle({
      world,
      params,
      headers: {},
      userId: 0,
      files: [],
    })
  } catch (error) {
    return error
  }
}

test('the stand-in decrypts texts that were encrypted with the public key of the settings', () => {
  for (const text of ['admin', '陈立', '', ' ', 'x'.repeat(117)]) expect(decrypt(encrypt(text))).toBe(text)
  expect(decrypt('admin')).toBeUndefined()
})

test('after five wrong passwords, the account is locked for half an hour, even for the correct password', async () => {
  vi.useFakeTimers()
  for (const errorCount of [1, 2, 3, 4]) {
    expect(await signIn('sales', 'guess')).toMatchObject({
      code: 'A0211',
      data: { errorCount, lockSeconds: 0 },
    })
  }
  expect(await signIn('admin', 'admin123')).toHaveProperty('token')
  expect(await signIn('sales', 'guess')).toMatchObject({ data: { errorCount: 5, lockCountdown: '30:00' } })
  vi.advanceTimersByTime(60_000)
  expect(await signIn('sales', 'sales123')).toMatchObject({ data: { errorCount: 5, lockSeconds: 29 * 60 } })
  vi.advanceTimersByTime(29 * 60_000)
  expect(await signIn('sales', 'guess')).toMatchObject({ data: { errorCount: 1 } })
  expect(await signIn('sales', 'sales123')).toHaveProperty('token')
  vi.useRealTimers()
})
