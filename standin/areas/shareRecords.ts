import dayjs from 'dayjs'
import { HomeShareType, ShareRecordType } from '@/common/api/types/biManage'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { customers } from '../records/customers'
import { getGroupId, staff } from '../records/institution'
import { getReportedShares, ShareType, type Share } from '../records/shares'
import { today } from '../records/log'
import type { World } from '../world'

const bi = 'erp-manage-bi/v1/shares'
const shareTypeNames: Record<number, string> = {
  [ShareType.car]: '单车分享',
  [ShareType.businessCard]: '名片分享',
  [ShareType.severalCars]: '多车分享',
  [ShareType.topic]: '专题分享',
  [ShareType.quotation]: '报价单分享',
  [ShareType.sharingRanking]: '排行分享',
  [ShareType.carList]: '列表分享',
  [ShareType.poster]: '海报分享',
}
/** The user can open these kinds of shares from the share records. For all others, the records only show a title. */
const recordTypes: Record<number, number> = {
  [ShareType.car]: ShareRecordType.car,
  [ShareType.poster]: ShareRecordType.poster,
}

/** Returns the period from Monday until today. */
function getCurrentWeek() {
  // `dayjs().day()` is 0 on Sundays and 1 on Mondays.
  const daysSinceMonday = (dayjs().day() + 6) % 7
  const monday = dayjs().subtract(daysSinceMonday, 'day')
  return { beginDate: monday.format('YYYY-MM-DD'), endDate: today() }
}

/**
 * Converts a share to a row of the share records. A page can be shared several times, and `shareTime` is the last time.
 */
const toShareRow = ({ shareId, businessType, businessId, title, picUrl, reports }: Share) => ({
  shareId,
  shareType: recordTypes[businessType] ?? ShareRecordType.titleOnly,
  businessId,
  title,
  picUrl,
  shareTime: reports.at(-1)!.time,
  shareTypeName: shareTypeNames[businessType],
})

/** Returns the customers who have looked at a share, except deleted customers. */
const getVisitors = (world: World, { visitors }: Share) =>
  visitors.flatMap(visitor => {
    const customer = world.get(customers).find(it => Number(it.id) === visitor.customerId)
    if (!customer) return []
    const avatarUrl = customer.headPortrait || `/standin/picture/${customer.name}.png`
    return [{ ...visitor, customer, avatarUrl }]
  })

/**
 * Returns whether a time such as "2024-05-31 10:20" is in the requested period. Both ends of the period are optional.
 */
function isInPeriod(time: string, { beginDate, endDate }: ApiCall['params']): boolean {
  const day = time.slice(0, 10)
  return (!beginDate || day >= beginDate) && (!endDate || day <= endDate)
}

/** Returns the staff members of the requested region and store who take part in the ranking. */
const getSharers = ({ world, userId, params: { regionId, storeId } }: ApiCall) =>
  world
    .get(staff)
    .filter(
      member =>
        member.isShareRanking &&
        getGroupId(world, member.id) === getGroupId(world, userId) &&
        (!regionId || member.regionId === Number(regionId)) &&
        (!storeId || member.storeId === Number(storeId)),
    )

/**
 * Returns how often each staff member has shared in the requested period. The member with the most shares is the first.
 */
function getRanking(call: ApiCall) {
  const allShares = getReportedShares(call.world)
  return getSharers(call)
    .map(({ id, nickname }) => {
      const reports = allShares.filter(it => it.userId === id).flatMap(it => it.reports)
      return {
        id,
        username: nickname,
        // Every third sample staff member has no photo.
        avatarUrl: id % 3 ? `/standin/picture/${nickname}.png` : '',
        shareCount: reports.filter(({ time }) => isInPeriod(time, call.params)).length,
      }
    })
    .sort((a, b) => b.shareCount - a.shareCount)
}

/** Returns the rank of the user in the current week, and how many customers have looked at their shares. */
function getOwnWeek(call: ApiCall) {
  const week = getCurrentWeek()
  const ranking = getRanking({ ...call, params: week })
  const position = ranking.findIndex(({ id }) => id === call.userId)
  const shareCount = ranking[position]?.shareCount ?? 0
  const visitors = getReportedShares(call.world)
    .filter(({ userId }) => userId === call.userId)
    .filter(({ reports }) => reports.some(({ time }) => isInPeriod(time, week)))
    .flatMap(share => share.visitors)
  return {
    // A user who has shared nothing in this week has no rank.
    rank: shareCount ? position + 1 : '-',
    shareCount,
    visitorCount: visitors.length,
    viewCount: visitors.reduce((total, visitor) => total + visitor.viewCount, 0),
  }
}

on.get(`${bi}/myShare`, call => {
  const { rank, shareCount, visitorCount } = getOwnWeek(call)
  return [
    { type: HomeShareType.rank, count: rank, title: '分享排名' },
    { type: 2, count: shareCount, title: '分享次数' },
    { type: 3, count: visitorCount, title: '浏览人数' },
  ]
})
on.get(`${bi}/myShareAndRanking`, call => {
  const { rank, shareCount, visitorCount, viewCount } = getOwnWeek(call)
  return {
    ranking: rank,
    items: [
      { title: '分享次数', count: shareCount },
      { title: '浏览人数', count: visitorCount },
      { title: '浏览次数', count: viewCount },
    ],
  }
})

/** Returns the requested page of rows, and the number of all rows. These endpoints return both inside of `data`. */
function toListWithTotal(rows: object[], params: ApiCall['params']) {
  const { data, total } = getPage(rows, params).fields
  return { list: data, total }
}
on.get(`${bi}/myShareRecords`, ({ world, userId, params }) => {
  const rows = getReportedShares(world)
    .filter(share => share.userId === userId)
    .map(share => ({
      ...toShareRow(share),
      customerAvatarUrls: getVisitors(world, share).map(it => it.avatarUrl),
      newBusinessCount: share.visitors.filter(it => it.hasLeftPhone).length,
    }))
    .sort((a, b) => b.shareTime.localeCompare(a.shareTime))
  return toListWithTotal(rows, params)
})
on.get(`${bi}/sharingRankings`, call => toListWithTotal(getRanking(call), call.params))
on.get(`${bi}/businessOpportunities`, ({ world, params }) => {
  const share = getReportedShares(world).find(it => it.shareId === Number(params.shareId))
  if (!share) throw new ApiError('A0400', '分享记录不存在')
  const visitors = getVisitors(world, share)
  return {
    ...toShareRow(share),
    customerCount: visitors.length,
    customerList: visitors.map(({ customer: { id, name }, avatarUrl, viewCount }) => ({
      id,
      name,
      avatarUrl,
      viewCount,
    })),
  }
})

/**
 * The mini programs in which customers open a share, by the app in which it was shared. All other shares are opened in
 * WeChat.
 */
const miniPrograms: Record<string, [code: string, name: string]> = {
  dy: ['0017', '抖音小程序'],
  ks: ['0018', '快手小程序'],
}

/** Returns the visitors of a share who have left their phone number. They may want to buy a car. */
function getOpportunitiesOfShare(world: World, share: Share) {
  const { path: sharingApp, time: shareTime } = share.reports[0]!
  const [sourceCode, sourceName] = miniPrograms[sharingApp] ?? ['0016', '微信小程序']
  /** Creates a time for sample visits, which have none. The time is shortly after the page was shared. */
  const createVisitTime = (viewCount: number) =>
    dayjs(shareTime)
      .add(viewCount * 10, 'minute')
      .format('YYYY-MM-DD HH:mm')
  return getVisitors(world, share)
    .filter(visitor => visitor.hasLeftPhone)
    .map(({ customer, avatarUrl, viewCount, time }) => ({
      customerId: customer.id,
      customerHeadPortrait: avatarUrl,
      customerName: customer.name,
      customerPhone: customer.phone,
      operateTime: time ?? createVisitTime(viewCount),
      sourceCode,
      sourceName,
      operate: `浏览了${share.title}，并留下电话`,
    }))
}

/** Returns the customers who have left their phone number on a shared page, the latest first. */
export function getOpportunities(call: ApiCall) {
  const { world, params } = call
  const sharerIds = getSharers(call).map(({ id }) => id)
  return getReportedShares(world)
    .filter(({ userId }) => sharerIds.includes(userId))
    .flatMap(share => getOpportunitiesOfShare(world, share))
    .filter(({ operateTime }) => isInPeriod(operateTime, params))
    .filter(({ sourceCode }) => !params.sourceCode || sourceCode === params.sourceCode)
    .sort((a, b) => b.operateTime.localeCompare(a.operateTime))
}

on.post('erp-manage-customer/customerInfo/getNewBusinessPage', call => {
  const rows = getOpportunities(call)
  if (call.params.order === 'asc') rows.reverse()
  const days = [...new Set(rows.map(it => it.operateTime.slice(0, 10)))]
  const rowsByDay = days.map(day => ({
    day,
    dayList: rows.filter(it => it.operateTime.startsWith(day)),
  }))
  return getPage(rowsByDay, call.params)
})
