import dayjs from 'dayjs'
import { LeadStatus } from '@/common/api/types/clueManage'
import { FollowUpStatus, type LogRow } from '@/common/api/types/common'
import type { ApiCall } from '../api'
import type { World } from '../world'
import { createLogEntry, getNickname, now } from './log'
import { getStoreWithRegion, staff, stores } from './institution'

/** The status of a lead or ticket. The stand-in never closes them without a result. */
type OpenOrEndedStatus = Exclude<LeadStatus, typeof LeadStatus.closed>

/**
 * A lead or ticket: the form that was saved last, and its history. All lists begin with the latest entry. To end a lead
 * or ticket without a deal, users need an approval (see `approvals.ts`).
 */
export interface FollowedUpRecord<Form> {
  id: number
  /** The number that is shown to users. */
  sn: string
  form: Form
  status: OpenOrEndedStatus
  createTime: string
  creator: string
  followUps: FollowUp[]
  logs: LogRow[]
}

export interface FollowUp {
  id: number
  /** The result: one of the codes in `FollowUpStatus`. */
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
  /** Why the ticket ended without a deal. */
  defeatReasonCode?: unknown
  otherReason?: string
  defeatDescription?: string
}

/**
 * Creates a lead or ticket from a form. The creator is the user who sent the request. The readable number begins with
 * `snPrefix`, for example "PG" for tickets.
 */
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
    status: LeadStatus.open,
    createTime: now(),
    creator: getNickname(call),
    followUps: [],
    logs: [createLogEntry(call, '新增')],
  }
}

// Sample records: the data with which the stand-in starts

/** Returns the staff member who follows up the sample records of a store. */
export const getStoreFollower = (world: World, storeId: number) =>
  world.get(staff).find(it => it.storeId === storeId)!

/** Creates a sample lead or ticket. A higher index makes an older record. */
export function createSampleRecord<Form>(
  world: World,
  index: number,
  snPrefix: string,
  status: OpenOrEndedStatus,
  form: Form,
): FollowedUpRecord<Form> {
  const storeId = getSampleStoreId(world, index)
  const follower = getStoreFollower(world, storeId)
  const createTime = getSampleTime(index, index + 2)
  const hasFollowUp = index % 4 > 0
  return {
    id: index + 1,
    sn: `${snPrefix}${dayjs().format('YYMM')}${String(101 + index)}`,
    form,
    status,
    createTime,
    creator: follower.nickname,
    followUps: hasFollowUp ? [createSampleFollowUp(index, status, follower.id, storeId)] : [],
    logs: [{ content: '新增', operatorUser: follower.nickname, operatorTime: createTime }],
  }
}

/** Returns a time during working hours on a previous day. The hour depends on the index. */
const getSampleTime = (index: number, daysAgo: number) =>
  dayjs()
    .subtract(daysAgo, 'day')
    .hour(9 + (index % 8))
    .format('YYYY-MM-DD HH:mm')

/** Creates the last follow-up of a sample lead or ticket. Its result matches the status of the lead or ticket. */
function createSampleFollowUp(
  index: number,
  status: OpenOrEndedStatus,
  followerId: number,
  storeId: number,
): FollowUp {
  const createTime = getSampleTime(index, 1)
  const result = followUpResults[status]
  // Some follow-ups are overdue by up to two days, and others are planned for the next days.
  const nextFollowupDate = dayjs()
    .add((index % 7) - 2, 'day')
    .format('YYYY-MM-DD')
  return {
    id: index + 1,
    status: result,
    followerId,
    followupType: '2',
    isToShop: index % 2,
    intentionLevel: 'HABC'[index % 4],
    actualFollowupTime: createTime.slice(0, 10),
    nextFollowupTime: status === LeadStatus.open ? nextFollowupDate : '',
    storeId,
    content:
      result === FollowUpStatus.defeat ? '客户已在别处成交，暂无计划。' : '已电话联系，约好周末到店详谈。',
    picUrls: [],
    createTime,
  }
}

/** The result of the last follow-up, by the status of its lead or ticket. */
const followUpResults = {
  [LeadStatus.open]: FollowUpStatus.continues,
  [LeadStatus.inReview]: FollowUpStatus.defeat,
  [LeadStatus.deal]: FollowUpStatus.deal,
  [LeadStatus.defeated]: FollowUpStatus.defeat,
}

/**
 * Returns the fields of a form that contain the store and the follower. Leads, tickets and orders have different names
 * for the follower's field, so the result contains all of these names.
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

/** Returns the id of the store to which a sample lead or ticket belongs. */
export const getSampleStoreId = (world: World, index: number) => world.get(stores)[(index * 5) % 12]!.id

const { open, inReview, deal, defeated } = LeadStatus
const sampleStatuses = [open, open, open, deal, open, inReview, open, defeated]

/** Returns the status of a sample lead or ticket. */
export const getSampleStatus = (index: number) => sampleStatuses[index % 8]!
