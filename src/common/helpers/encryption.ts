import { settings } from '@/settings'

/** Bytes that fit beneath the 1024 bits of the service's key. */
const capacity = 117

/** Encrypts an account or a password for the sign-in; false when it is too long. */
export async function encryption(text: string): Promise<string | false> {
  if (new TextEncoder().encode(text).length > capacity) return false
  const { JSEncrypt } = await import('jsencrypt')
  const encryptor = new JSEncrypt()
  encryptor.setPublicKey(settings.signInPublicKey)
  return encryptor.encrypt(text)
}
