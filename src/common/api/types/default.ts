/** By encrypted account and password, or by the phone's own number. */
export type SignIn = { username: string; password: string } | { loginToken: string; grant_type: 'one_click' }

export interface Token {
  token: string
}
