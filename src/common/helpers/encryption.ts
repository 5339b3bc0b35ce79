import { settings } from '@/settings'

/** The longest text, in bytes, that the server's 1024-bit key can encrypt. */
const maxBytes = 117

/** Encrypts an account or a password. Returns false if it is too long. */
export async function encryption(text: string): Promise<string | false> {
  if (new TextEncoder().encode(text).length > maxBytes) return false
  const { JSEncrypt } = await import('jsencrypt')
  const encryptor = new JSEncrypt()
  encryptor.setPublicKey(settings.signInPublicKey)
  return encryptor.encrypt(text)
}
