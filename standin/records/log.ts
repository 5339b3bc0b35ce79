import dayjs from 'dayjs'
import type { LogRow } from '@/common/api/types/common'
import type { Call } from '../api'
import { staff } from './organisation'

export const now = () => dayjs().format('YYYY-MM-DD HH:mm')
export const today = () => dayjs().format('YYYY-MM-DD')

/** The name of a member of staff; of the user who calls if nobody is named. */
export const nicknameOf = ({ world, userId }: Call, id: unknown = userId) =>
  world.of(staff).find(it => it.id === Number(id))?.nickname ?? ''

/** What the user who calls has done with a record. */
export const logEntry = (call: Call, content: string): LogRow => ({
  content,
  operatorUser: nicknameOf(call),
  operatorTime: now(),
})
