import dayjs from 'dayjs'
import type { LogRow } from '@/common/api/types/common'
import type { ApiCall } from '../api'
import { staff } from './institution'

export const now = () => dayjs().format('YYYY-MM-DD HH:mm')
export const today = () => dayjs().format('YYYY-MM-DD')

/** The name of a member of staff; of the user who calls if nobody is named. */
export const getNickname = ({ world, userId }: ApiCall, id: unknown = userId) =>
  world.get(staff).find(it => it.id === Number(id))?.nickname ?? ''

/** What the user who calls has done with a record. */
export const createLogEntry = (call: ApiCall, content: string): LogRow => ({
  content,
  operatorUser: getNickname(call),
  operatorTime: now(),
})
