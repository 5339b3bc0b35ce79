import dayjs from 'dayjs'
import { on, getPage, ApiError, type ApiCall } from '../api'
import { customers } from '../records/customers'
import { getGroupId, staff } from '../records/institution'
import { getReportedShares, type Share } from '../records/shares'
import { today } from '../records/log'
import type { World } from '../world'

const bi = 'erp-manage-bi/v1/shares'
const typeNames: Record<number, string> = {
  1: '单车分享',
  2: '名片分享',
  4: '多车分享',
  5: '专题分享',
  6: '报价单分享',
  11: '排行分享',
  12: '列表分享',
  30: '海报分享',
}
/** A car and a poster can be opened from the record; the others are a title. */
const recordTypes: Record<number, number> = { 1: 1, 30: 3 }

const monday = () =>
  dayjs()
    .subtract((dayjs().day() + 6) % 7, 'day')
    .format('YYYY-MM-DD')
const thisWeek = () => ({ beginDate: monday(), endDate: today() })

const shownShare = ({ shareId, businessType, businessId, title, picUrl, reports }: Share) => ({
  shareId,
  shareType: recordTypes[businessType] ?? 2,
  businessId,
  title,
  picUrl,
  shareTime: reports.at(-1)!.time,
  shareTypeName: typeNames[businessType],
})

const visitorsOf = (world: World, { visitors }: Share) =>
  visitors.flatMap(visitor => {
    const customer = world.get(customers).find(it => Number(it.id) === visitor.customerId)
    const avatarUrl = customer?.headPortrait || `/standin/picture/${customer?.name}.png`
    return customer ? [{ ...visitor, customer, avatarUrl }] : []
  })

const isWithin = (time: string, { beginDate, endDate }: ApiCall['params']) =>
  (!beginDate || time.slice(0, 10) >= beginDate) && (!endDate || time.slice(0, 10) <= endDate)

/** Who may stand in the ranking of a region or a store. */
const sharersOf = ({ world, userId, params: { regionId, storeId } }: ApiCall) =>
  world
    .get(staff)
    .filter(
      it =>
        it.isShareRanking &&
        getGroupId(world, it.id) === getGroupId(world, userId) &&
        (!regionId || it.regionId === Number(regionId)) &&
        (!storeId || it.storeId === Number(storeId)),
    )

function ranking(call: ApiCall) {
  const all = getReportedShares(call.world)
  return sharersOf(call)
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

/** The user's own week: the rank among all, and what became of the shares. */
function ownWeek(call: ApiCall) {
  const params = thisWeek()
  const rows = ranking({ ...call, params })
  const at = rows.findIndex(({ id }) => id === call.userId)
  const own = getReportedShares(call.world).filter(
    ({ userId, reports }) => userId === call.userId && reports.some(({ time }) => isWithin(time, params)),
  )
  const visitors = own.flatMap(it => it.visitors)
  return {
    rank: rows[at]?.shareCount ? at + 1 : '-',
    shared: rows[at]?.shareCount ?? 0,
    visitors: visitors.length,
    views: visitors.reduce((total, { viewCount }) => total + viewCount, 0),
  }
}

on.get(`${bi}/myShare`, call => {
  const { rank, shared, visitors } = ownWeek(call)
  return [
    { type: 1, count: rank, title: '分享排名' },
    { type: 2, count: shared, title: '分享次数' },
    { type: 3, count: visitors, title: '浏览人数' },
  ]
})
on.get(`${bi}/myShareAndRanking`, call => {
  const { rank, shared, visitors, views } = ownWeek(call)
  const items = Object.entries({ 分享次数: shared, 浏览人数: visitors, 浏览次数: views })
  return { ranking: rank, items: items.map(([title, count]) => ({ title, count })) }
})

/** These services keep the number of all rows inside their data. */
function listed(rows: object[], params: ApiCall['params']) {
  const { data, total } = getPage(rows, params).fields
  return { list: data, total }
}
on.get(`${bi}/myShareRecords`, ({ world, userId, params }) => {
  const own = getReportedShares(world).filter(it => it.userId === userId)
  const rows = own.map(share => ({
    ...shownShare(share),
    customerAvatarUrls: visitorsOf(world, share).map(it => it.avatarUrl),
    newBusinessCount: share.visitors.filter(it => it.hasLeftPhone).length,
  }))
  return listed(
    rows.sort((a, b) => b.shareTime.localeCompare(a.shareTime)),
    params,
  )
})
on.get(`${bi}/sharingRankings`, call => listed(ranking(call), call.params))
on.get(`${bi}/businessOpportunities`, ({ world, params }) => {
  const share = getReportedShares(world).find(it => it.shareId === Number(params.shareId))
  if (!share) throw new ApiError('A0400', '分享记录不存在')
  const visitors = visitorsOf(world, share)
  return {
    ...shownShare(share),
    customerCount: visitors.length,
    customerList: visitors.map(({ customer: { id, name }, avatarUrl, viewCount }) => ({
      ...{ id, name },
      ...{ avatarUrl, viewCount },
    })),
  }
})

/** The mini programs through which the channels of a share lead. */
const sources: Record<string, [code: string, name: string]> = {
  dy: ['0017', '抖音小程序'],
  ks: ['0018', '快手小程序'],
}

/** The visitors who have left their number, the latest first. */
export function opportunities(call: ApiCall) {
  const { world, params } = call
  const sharers = sharersOf(call)
  return getReportedShares(world)
    .filter(({ userId }) => sharers.some(({ id }) => id === userId))
    .flatMap(share =>
      visitorsOf(world, share)
        .filter(it => it.hasLeftPhone)
        .map(({ customer, avatarUrl, viewCount, time: lastView }) => {
          const { path, time } = share.reports[0]!
          const [sourceCode, sourceName] = sources[path] ?? ['0016', '微信小程序']
          return {
            customerId: customer.id,
            customerHeadPortrait: avatarUrl,
            customerName: customer.name,
            customerPhone: customer.phone,
            operateTime:
              lastView ??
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
  const rows = opportunities(call)
  if (call.params.order === 'asc') rows.reverse()
  const days = [...new Set(rows.map(it => it.operateTime.slice(0, 10)))]
  return getPage(
    days.map(day => ({ day, dayList: rows.filter(it => it.operateTime.startsWith(day)) })),
    call.params,
  )
})
