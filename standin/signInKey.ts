import { constants, createPrivateKey, privateDecrypt } from 'node:crypto'

// This key is only for development and protects nothing. The setting `signInPublicKey` has the matching public key as
// its default.
const privateKey = createPrivateKey({
  key: Buffer.from(
    [
      'MIICdQIBADANBgkqhkiG9w0BAQEFAASCAl8wggJbAgEAAoGBAKin6BtZNCaCqLVOrWz/ykMt9W7BaAqCSQXu7OTLwpTWqmeBEw7v',
      'RmaX02SPXDpR3lESuM5NG6rFG9BfFvR3zg0JsCWE08tOdcenvVr5DQQRysAZHo0vzN4PSl58fFl51UpZoVMsJvhTkCxzZTRHMey+',
      'l9SChkyMq+3Mcbw3dt2bAgMBAAECgYBEgqB4q43RrvXVYLZ2Npn1HDA843fd/Pqo3FuCvXq3d1QVY4tYX75bYoVOriWq0yLaEB7e',
      'PthkUFlyFY5/lEMww6Ha+/4tI/1S68G+KVKkihcfVzIXBtl2tWbttjc1v9iWJzB3UhRbEaeMo2mdBa50zkPTFMd+BqOYVQIUBkcC',
      'YQJBANoLqjSfj7fOtisPmgP0SWIA0c6QoHVPKHLdEBj2Oxrpd+ud1V4ZyWT4jArEpYFMTT9H4+OKwJ0NhVUiO/bNJOMCQQDGA2MB',
      'Vz5lEUdxNb7Z0U1YMHaWPRbvJOY4xOXyZCK58aso4xl3FidauqVI0I6gPsxSF11zSBBZOfzChhdgO3npAkAdLaZvOFMBI9ZY2NOh',
      'Z9VSGg35eH0gdaFSDacT0A+EwG1dyFc/KnA65M/IuRv0u4Myzqn+TxkLaz3GcLhZhIZFAkB8wm2CzsFVVIm63q4c9y7QPdi52Eu2',
      '6XzUj9qB2m220nmRDWViDudE1wyE0ELM3ERIBMiwdds3HL4QogPgchjhAkAOicdM6iF9kR+zogNfLehw8uCImbKbTKvySgTU3n9K',
      'm4pGbC0nuSDUoEQbH9CrWBaMRjjiw8tY+umYfTbD+Zj0',
    ].join(''),
    'base64',
  ),
  format: 'der',
  type: 'pkcs8',
})

/**
 * Decrypts an account or a password from the sign-in form. Returns undefined if the text isn't encrypted correctly. The
 * function also removes the padding, because Node.js 20 doesn't do it for private keys.
 */
export function decrypt(encryptedText: string): string | undefined {
  try {
    const padding = constants.RSA_NO_PADDING
    const block = privateDecrypt({ key: privateKey, padding }, Buffer.from(encryptedText, 'base64'))
    // The padding consists of the bytes 0 and 2, at least eight random bytes, and 0.
    const paddingEnd = block.indexOf(0, 2)
    const hasValidPadding = block[0] === 0 && block[1] === 2 && paddingEnd >= 10
    return hasValidPadding ? block.toString('utf8', paddingEnd + 1) : undefined
  } catch {
    return undefined
  }
}
