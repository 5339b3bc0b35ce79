/**
 * Signs in with encrypted account and password, or with the number of the phone, which the mobile operator confirms.
 */
export type SignIn = { username: string; password: string } | { loginToken: string; grant_type: 'one_click' }

export interface Token {
  token: string
}
