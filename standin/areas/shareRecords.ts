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
/** Shares that the user can open in the share records: a car and a poster. The other records are only a title. */
const recordTypes: Record<number, number> = {
  [ShareType.car]: ShareRecordType.car,
  [ShareType.poster]: ShareRecordType.poster,
}

/** The days from Monday until today. */
function getCurrentWeek() {
  const daysSinceMonday = (dayjs().day() + 6) % 7
  const monday = dayjs().subtract(daysSinceMonday, 'day')
  return { beginDate: monday.format('YYYY-MM-DD'), endDate: today() }
}

/** A share in the share records. Its time is that of the latest report. */
const toShareRow = ({ shareId, businessType, businessId, title, picUrl, reports }: Share) => ({
  shareId,
  shareType: recordTypes[businessType] ?? ShareRecordType.titleOnly,
  businessId,
  title,
  picUrl,
  shareTime: reports.at(-1)!.time,
  shareTypeName: shareTypeNames[businessType],
})

/** The customers who have looked at a share. Customers who were deleted are left out. */
const getVisitors = (world: World, { visitors }: Share) =>
  visitors.flatMap(visitor => {
    const customer = world.get(customers).find(it => Number(it.id) === visitor.customerId)
    if (!customer) return []
    const avatarUrl = customer.headPortrait || `/standin/picture/${customer.name}.png`
    return [{ ...visitor, customer, avatarUrl }]
  })

function isInPeriod(time: string, { beginDate, endDate }: ApiCall['params']): boolean {
  const day = time.slice(0, 10)
  return (!beginDate || day >= beginDate) && (!endDate || day <= endDate)
}

/** The staff members who take part in the ranking of the requested region and store. */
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

/** How often each staff member has shared in the requested period. */
function getRanking(call: ApiCall) {
  const allShares = getReportedShares(call.world)
  return getSharers(call)
    .map(({ id, nickname }) => {
      const reports = allShares.filter(it => it.userId === id).flatMap(it => it.reports)
      return {
        id,
        username: nickname,
        avatarUrl: id % 3 ? `/standin/picture/${nickname}.png` : '',
        shareCount: reports.filter(({ time }) => isInPeriod(time, call.params)).length,
      }
    })
    .sort((a, b) => b.shareCount - a.shareCount)
}

/** How the user has shared in the current week: their rank, and how many customers have looked at the shares. */
function getOwnWeek(call: ApiCall) {
  const week = getCurrentWeek()
  const ranking = getRanking({ ...call, params: week })
  const index = ranking.findIndex(({ id }) => id === call.userId)
  const shareCount = ranking[index]?.shareCount ?? 0
  const visitors = getReportedShares(call.world)
    .filter(({ userId }) => userId === call.userId)
    .filter(({ reports }) => reports.some(({ time }) => isInPeriod(time, week)))
    .flatMap(share => share.visitors)
  return {
    rank: shareCount ? index + 1 : '-',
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

/** A page of rows with their total, which these endpoints return inside of `data`. */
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

/** The mini program in which customers open a share, by the way it was shared. All others are opened in WeChat. */
const miniPrograms: Record<string, [code: string, name: string]> = {
  dy: ['0017', '抖音小程序'],
  ks: ['0018', '快手小程序'],
}

/** The visitors of a share who have left their phone number. */
function getOpportunitiesOfShare(world: World, share: Share) {
  const { path, time: shareTime } = share.reports[0]!
  const [sourceCode, sourceName] = miniPrograms[path] ?? ['0016', '微信小程序']
  // Visits that exist from the start have no time.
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

/** Customers who have left their phone number on a shared page, the latest first. */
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
