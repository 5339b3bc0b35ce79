import dayjs from 'dayjs'
import type { ApiCall } from '../api'
import { defineRecords, type World } from '../world'
import { cars } from './cars'
import { toCarRow } from './carViews'
import { customers } from './customers'
import { getStoreWithRegion, staff } from './institution'

/** What a user is about to send, and what became of it. It counts as shared once the phone has reported it. */
export interface Share {
  shareId: number
  userId: number
  /** 1 a car, 2 a business card, 4 several cars, 5 a topic, 6 a quotation, 11 a ranking, 12 a list, 30 a poster. */
  businessType: number
  /** The car, the quotation or the poster's template. */
  businessId: number | string
  title: string
  picUrl: string
  reports: { path: string; templateId: string; templateType: string; time: string }[]
  /** Who opened it, how often and when last, and whether he left his number: a new opportunity. */
  visitors: { customerId: number; viewCount: number; time?: string; hasLeftPhone: boolean }[]
}

/** The shares of the last three weeks; those of today come on top. */
export const shares = defineRecords((world): Share[] =>
  Array.from({ length: 64 }, (_, at) => {
    const row = toCarRow(world, world.get(cars)[(at * 7) % 40]!)
    return {
      shareId: at + 1,
      userId: world.get(staff)[(at * at) % 9]!.id,
      businessType: 1,
      businessId: row.id,
      title: row.name,
      picUrl: row.firstImage ?? '',
      reports: [
        {
          path: ['wx', 'wxpyq', 'qywx', 'dy'][at % 4]!,
          templateId: '',
          templateType: '',
          time: dayjs()
            .subtract(at * 8 + 3, 'hour')
            .format('YYYY-MM-DD HH:mm'),
        },
      ],
      visitors: world
        .get(customers)
        .slice(at % 5, (at % 5) + (at % 4))
        .map(({ id }, nth) => ({
          customerId: Number(id),
          viewCount: 1 + ((at + nth) % 6),
          hasLeftPhone: nth === 1,
        })),
    }
  }),
)

function newShare(world: World, share: Omit<Share, 'shareId' | 'reports' | 'visitors'>): Share {
  const made = { ...share, shareId: world.nextId(), reports: [], visitors: [] }
  world.get(shares).unshift(made)
  return made
}

/** What the phone needs to send a share: who sends it, and the pages that it opens. */
export function createShare(
  call: ApiCall,
  share: Omit<Share, 'shareId' | 'userId' | 'reports' | 'visitors'>,
) {
  const { world, userId } = call
  const { nickname, mobile, storeId } = world.get(staff).find(it => it.id === userId)!
  const { shareId } = newShare(world, { ...share, userId })
  return {
    shareId,
    storeName: getStoreWithRegion(world, storeId ?? 101).storeName,
    storeAddress: '汽车城大道18号',
    nickname,
    sharerPhone: mobile,
    coverImage: share.picUrl,
    originalId: 'gh_0000000000',
    pagePath: `pages/share/share?shareId=${shareId}`,
    miniProgramType: 0,
    h5ShareInfo: {
      url: `${call.headers.origin ?? ''}/standin/mobile/share?shareId=${shareId}`,
      title: share.title,
      content: '点击查看详情',
      imageUrl: share.picUrl,
    },
  }
}

export const getReportedShares = (world: World) => world.get(shares).filter(({ reports }) => reports.length)
