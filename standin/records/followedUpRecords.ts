import dayjs from 'dayjs'
import type { LogRow } from '@/common/api/types/common'
import type { ApiCall } from '../api'
import type { World } from '../world'
import { createLogEntry, getNickname, now } from './log'
import { getStoreWithRegion, staff, stores } from './institution'

/**
 * A lead or ticket: the form that was saved last, and its history. All lists begin with the latest entry. A defeat
 * needs an approval, see `approvals.ts`.
 */
export interface FollowedUpRecord<Form> {
  id: number
  /** The number that is shown to users. */
  sn: string
  form: Form
  /** 1 is open, 2 is in review, 3 is a deal, 4 is a defeat. */
  status: 1 | 2 | 3 | 4
  createTime: string
  creator: string
  followUps: FollowUp[]
  logs: LogRow[]
}

export interface FollowUp {
  id: number
  /** The result: 1 is to be continued, 2 is a defeat, 3 is a deal. */
  status: number
  followerId: number
  followupType?: unknown
  isToShop?: unknown
  intentionLevel?: unknown
  actualFollowupTime: string
  nextFollowupTime?: string
  storeId?: unknown
  content: string
  picUrls: { id?: unknown; url: string }[]
  createTime: string
  /** The reason for the defeat of a ticket. */
  defeatReasonCode?: unknown
  otherReason?: string
  defeatDescription?: string
}

/** Creates a lead or ticket from a form. The creator is the user who sent the request. */
export function createFollowedUpRecord<Form extends { id?: unknown }>(
  call: ApiCall,
  snPrefix: string,
  form: Form,
): FollowedUpRecord<Form> {
  const id = call.world.nextId()
  return {
    id,
    sn: `${snPrefix}${dayjs().format('YYMM')}${id}`,
    form: { ...form, id },
    status: 1,
    createTime: now(),
    creator: getNickname(call),
    followUps: [],
    logs: [createLogEntry(call, '新增')],
  }
}

// The initial records

/** Returns the staff member who follows up the initial records of a store. */
export const getStoreFollower = (world: World, storeId: number) =>
  world.get(staff).find(it => it.storeId === storeId)!

/** Creates an initial lead or ticket. A higher index makes an older record. */
export function createInitialRecord<Form>(
  world: World,
  index: number,
  snPrefix: string,
  status: 1 | 2 | 3 | 4,
  form: Form,
): FollowedUpRecord<Form> {
  const storeId = getInitialStoreId(world, index)
  const follower = getStoreFollower(world, storeId)
  const getTime = (daysAgo: number) =>
    dayjs()
      .subtract(daysAgo, 'day')
      .hour(9 + (index % 8))
      .format('YYYY-MM-DD HH:mm')
  const hasFollowUp = index % 4 > 0
  const isDefeat = status === 2 || status === 4
  const nextFollowupDate = dayjs()
    .add((index % 7) - 2, 'day')
    .format('YYYY-MM-DD')
  return {
    id: index + 1,
    sn: `${snPrefix}${dayjs().format('YYMM')}${String(101 + index)}`,
    form,
    status,
    createTime: getTime(index + 2),
    creator: follower.nickname,
    followUps: hasFollowUp
      ? [
          {
            id: index + 1,
            status: isDefeat ? 2 : status === 3 ? 3 : 1,
            followerId: follower.id,
            followupType: '2',
            isToShop: index % 2,
            intentionLevel: 'HABC'[index % 4],
            actualFollowupTime: getTime(1).slice(0, 10),
            nextFollowupTime: status === 1 ? nextFollowupDate : '',
            storeId,
            content: isDefeat ? '客户已在别处成交，暂无计划。' : '已电话联系，约好周末到店详谈。',
            picUrls: [],
            createTime: getTime(1),
          },
        ]
      : [],
    logs: [{ content: '新增', operatorUser: follower.nickname, operatorTime: getTime(index + 2) }],
  }
}

/**
 * Returns the fields of a form that contain the store and its follower. The same name is in several fields, because the
 * forms use different ones.
 */
export function getStoreAndFollower(world: World, storeId: number) {
  const { id: followerId, nickname: followerName } = getStoreFollower(world, storeId)
  return {
    ...getStoreWithRegion(world, storeId),
    followerId,
    followerName,
    follower: followerName,
    provider: followerName,
  }
}

/** Returns the store of an initial record. */
export const getInitialStoreId = (world: World, index: number) => world.get(stores)[(index * 5) % 12]!.id

/** Returns the status of an initial record. */
export const getInitialStatus = (index: number) => ([1, 1, 1, 3, 1, 2, 1, 4] as const)[index % 8]!
