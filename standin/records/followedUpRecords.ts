import dayjs from 'dayjs'
import type { LogRow } from '@/common/api/types/common'
import type { ApiCall } from '../api'
import type { World } from '../world'
import { createLogEntry, getNickname, now } from './log'
import { getStoreWithRegion, staff, stores } from './institution'

/**
 * A lead or a work order: its form as it was last saved, and what has become of it. The latest entries of its lists
 * stand first. Requests to give it up are approvals.
 */
export interface FollowedUpRecord<Form> {
  id: number
  /** The number that users read. */
  sn: string
  form: Form
  /** 1 open, 2 in review, 3 succeeded, 4 given up. */
  status: 1 | 2 | 3 | 4
  createTime: string
  creator: string
  followUps: FollowUp[]
  logs: LogRow[]
}

export interface FollowUp {
  id: number
  /** 1 goes on, 2 is given up, 3 has succeeded. */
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
  /** Why a work order is given up. */
  defeatReasonCode?: unknown
  otherReason?: string
  defeatDescription?: string
}

/** A new record of this kind, opened by the user who calls. */
export function createFollowedUpRecord<Form extends { id?: unknown }>(
  call: ApiCall,
  sn: string,
  form: Form,
): FollowedUpRecord<Form> {
  const id = call.world.nextId()
  return {
    id,
    sn: `${sn}${dayjs().format('YYMM')}${id}`,
    form: { ...form, id },
    status: 1,
    createTime: now(),
    creator: getNickname(call),
    followUps: [],
    logs: [createLogEntry(call, '新增')],
  }
}

// The records of the first start

/** The staff who follow something up in a store. */
export const getStoreFollower = (world: World, storeId: number) =>
  world.get(staff).find(it => it.storeId === storeId)!

/** What the records of the first start have in common: the further down, the older. */
export function createInitialRecord<Form>(
  world: World,
  at: number,
  sn: string,
  status: 1 | 2 | 3 | 4,
  form: Form,
): FollowedUpRecord<Form> {
  const storeId = getInitialStoreId(world, at)
  const keeper = getStoreFollower(world, storeId)
  const time = (daysAgo: number) =>
    dayjs()
      .subtract(daysAgo, 'day')
      .hour(9 + (at % 8))
      .format('YYYY-MM-DD HH:mm')
  const isFollowed = at % 4 > 0
  const isGivenUp = status === 2 || status === 4
  const next = dayjs()
    .add((at % 7) - 2, 'day')
    .format('YYYY-MM-DD')
  return {
    id: at + 1,
    sn: `${sn}${dayjs().format('YYMM')}${String(101 + at)}`,
    form,
    status,
    createTime: time(at + 2),
    creator: keeper.nickname,
    followUps: isFollowed
      ? [
          {
            id: at + 1,
            status: isGivenUp ? 2 : status === 3 ? 3 : 1,
            followerId: keeper.id,
            followupType: '2',
            isToShop: at % 2,
            intentionLevel: 'HABC'[at % 4],
            actualFollowupTime: time(1).slice(0, 10),
            nextFollowupTime: status === 1 ? next : '',
            storeId,
            content: isGivenUp ? '客户已在别处成交，暂无计划。' : '已电话联系，约好周末到店详谈。',
            picUrls: [],
            createTime: time(1),
          },
        ]
      : [],
    logs: [{ content: '新增', operatorUser: keeper.nickname, operatorTime: time(at + 2) }],
  }
}

/** Where a record lies and who follows it up, as all forms name it. */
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

/** The store of a record of the first start. */
export const getInitialStoreId = (world: World, at: number) => world.get(stores)[(at * 5) % 12]!.id

export const getInitialStatus = (at: number) => ([1, 1, 1, 3, 1, 2, 1, 4] as const)[at % 8]!
