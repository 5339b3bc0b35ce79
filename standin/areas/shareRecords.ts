import dayjs from 'dayjs'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { customers } from '../records/customers'
import { getGroupId, staff } from '../records/institution'
import { getReportedShares, type Share } from '../records/shares'
import { today } from '../records/log'
import type { World } from '../world'

const bi = 'erp-manage-bi/v1/shares'
const shareTypeNames: Record<number, string> = {
  1: '单车分享',
  2: '名片分享',
  4: '多车分享',
  5: '专题分享',
  6: '报价单分享',
  11: '排行分享',
  12: '列表分享',
  30: '海报分享',
}
/** Shares that the user can open in the share records: a car and a poster. The other records are only a title. */
const recordTypes: Record<number, number> = { 1: 1, 30: 3 }

const getMonday = () =>
  dayjs()
    .subtract((dayjs().day() + 6) % 7, 'day')
    .format('YYYY-MM-DD')
const getCurrentWeek = () => ({ beginDate: getMonday(), endDate: today() })

const toShareRow = ({ shareId, businessType, businessId, title, picUrl, reports }: Share) => ({
  shareId,
  shareType: recordTypes[businessType] ?? 2,
  businessId,
  title,
  picUrl,
  shareTime: reports.at(-1)!.time,
  shareTypeName: shareTypeNames[businessType],
})

const getVisitors = (world: World, { visitors }: Share) =>
  visitors.flatMap(visitor => {
    const customer = world.get(customers).find(it => Number(it.id) === visitor.customerId)
    const avatarUrl = customer?.headPortrait || `/standin/picture/${customer?.name}.png`
    return customer ? [{ ...visitor, customer, avatarUrl }] : []
  })

const isWithin = (time: string, { beginDate, endDate }: ApiCall['params']) =>
  (!beginDate || time.slice(0, 10) >= beginDate) && (!endDate || time.slice(0, 10) <= endDate)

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

function getRanking(call: ApiCall) {
  const all = getReportedShares(call.world)
  return getSharers(call)
    .map(({ id, nickname }) => {
      const reports = all.filter(it => it.userId === id).flatMap(it => it.reports)
      return {
        id,
        username: nickname,
        avatarUrl: id % 3 ? `/standin/picture/${nickname}.png` : '',
        shareCount: reports.filter(({ time }) => isWithin(time, call.params)).length,
      }
    })
    .sort((a, b) => b.shareCount - a.shareCount)
}

/** How the user has shared in the current week: their rank, and how many customers have looked at the shares. */
function getOwnWeek(call: ApiCall) {
  const params = getCurrentWeek()
  const rows = getRanking({ ...call, params })
  const index = rows.findIndex(({ id }) => id === call.userId)
  const ownShares = getReportedShares(call.world).filter(
    ({ userId, reports }) => userId === call.userId && reports.some(({ time }) => isWithin(time, params)),
  )
  const visitors = ownShares.flatMap(it => it.visitors)
  return {
    rank: rows[index]?.shareCount ? index + 1 : '-',
    shared: rows[index]?.shareCount ?? 0,
    visitors: visitors.length,
    views: visitors.reduce((total, { viewCount }) => total + viewCount, 0),
  }
}

on.get(`${bi}/myShare`, call => {
  const { rank, shared, visitors } = getOwnWeek(call)
  return [
    { type: 1, count: rank, title: '分享排名' },
    { type: 2, count: shared, title: '分享次数' },
    { type: 3, count: visitors, title: '浏览人数' },
  ]
})
on.get(`${bi}/myShareAndRanking`, call => {
  const { rank, shared, visitors, views } = getOwnWeek(call)
  const items = Object.entries({ 分享次数: shared, 浏览人数: visitors, 浏览次数: views })
  return { ranking: rank, items: items.map(([title, count]) => ({ title, count })) }
})

/** These endpoints return the total inside of `data`. */
function toListWithTotal(rows: object[], params: ApiCall['params']) {
  const { data, total } = getPage(rows, params).fields
  return { list: data, total }
}
on.get(`${bi}/myShareRecords`, ({ world, userId, params }) => {
  const ownShares = getReportedShares(world).filter(it => it.userId === userId)
  const rows = ownShares.map(share => ({
    ...toShareRow(share),
    customerAvatarUrls: getVisitors(world, share).map(it => it.avatarUrl),
    newBusinessCount: share.visitors.filter(it => it.hasLeftPhone).length,
  }))
  return toListWithTotal(
    rows.sort((a, b) => b.shareTime.localeCompare(a.shareTime)),
    params,
  )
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
      ...{ id, name },
      ...{ avatarUrl, viewCount },
    })),
  }
})

/** The mini program in which customers open a share, by the way it was shared. All others are opened in WeChat. */
const miniPrograms: Record<string, [code: string, name: string]> = {
  dy: ['0017', '抖音小程序'],
  ks: ['0018', '快手小程序'],
}

/** Customers who have left their phone number on a shared page, the latest first. */
export function getOpportunities(call: ApiCall) {
  const { world, params } = call
  const sharers = getSharers(call)
  return getReportedShares(world)
    .filter(({ userId }) => sharers.some(({ id }) => id === userId))
    .flatMap(share =>
      getVisitors(world, share)
        .filter(it => it.hasLeftPhone)
        .map(({ customer, avatarUrl, viewCount, time: visitTime }) => {
          const { path, time } = share.reports[0]!
          const [sourceCode, sourceName] = miniPrograms[path] ?? ['0016', '微信小程序']
          return {
            customerId: customer.id,
            customerHeadPortrait: avatarUrl,
            customerName: customer.name,
            customerPhone: customer.phone,
            operateTime:
              visitTime ??
              dayjs(time)
                .add(viewCount * 10, 'minute')
                .format('YYYY-MM-DD HH:mm'),
            ...{ sourceCode, sourceName },
            operate: `浏览了${share.title}，并留下电话`,
          }
        }),
    )
    .filter(
      it => isWithin(it.operateTime, params) && (!params.sourceCode || it.sourceCode === params.sourceCode),
    )
    .sort((a, b) => b.operateTime.localeCompare(a.operateTime))
}

on.post('erp-manage-customer/customerInfo/getNewBusinessPage', call => {
  const rows = getOpportunities(call)
  if (call.params.order === 'asc') rows.reverse()
  const days = [...new Set(rows.map(it => it.operateTime.slice(0, 10)))]
  return getPage(
    days.map(day => ({ day, dayList: rows.filter(it => it.operateTime.startsWith(day)) })),
    call.params,
  )
})
