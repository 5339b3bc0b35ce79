import dayjs from 'dayjs'
import type { LogRow } from '@/common/api/types/common'
import type { ApiCall } from '../api'
import { staff } from './institution'

export const now = () => dayjs().format('YYYY-MM-DD HH:mm')
export const today = () => dayjs().format('YYYY-MM-DD')

/** Returns the name of a staff member. Without an id, returns the name of the user who sent the request. */
export const getNickname = ({ world, userId }: ApiCall, staffId: unknown = userId) =>
  world.get(staff).find(it => it.id === Number(staffId))?.nickname ?? ''

/** Creates an entry for the log of a record. The entry names the user who sent the request. */
export const createLogEntry = (call: ApiCall, content: string): LogRow => ({
  content,
  operatorUser: getNickname(call),
  operatorTime: now(),
})
