import type { Id } from '@/store'

/** A record of which nobody has named the fields yet: whoever builds its screen does. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type OpenRecord = Record<string, any>

export type Value = string | number | boolean | null

export type By<Name extends string> = Record<Name, Id>
export type ById = By<'id'>

/** Paged answers that keep their rows and the number of all inside `data`. */
export interface ListData<Row = OpenRecord> {
  list: Row[]
  total: number
}

export interface TodoData<Row = OpenRecord> extends ListData<Row> {
  todayCount: number
  overdueCount: number
}

export interface Review {
  result: 1 | 2
  reviewComments: string
}
