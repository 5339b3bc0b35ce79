import type { Value } from './common'

export interface GenerateByCodeParams {
  code?: Value
}

export interface Token {
  token: string
}
