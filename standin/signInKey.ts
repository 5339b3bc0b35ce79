import { constants, createPrivateKey, privateDecrypt } from 'node:crypto'

// A throw-away pair for development: it protects nothing. Its public half is the default of the setting
// signInPublicKey.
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
 * The text that the sign-in form encrypted, or undefined. The frame of the scheme (0, 2, filling, 0) is taken off
 * by hand: Node.js 20 refuses to do it for private keys.
 */
export function decrypt(cipher: string): string | undefined {
  try {
    const padding = constants.RSA_NO_PADDING
    const block = privateDecrypt({ key: privateKey, padding }, Buffer.from(cipher, 'base64'))
    const end = block.indexOf(0, 2)
    return block[0] === 0 && block[1] === 2 && end >= 10 ? block.toString('utf8', end + 1) : undefined
  } catch {
    return undefined
  }
}
