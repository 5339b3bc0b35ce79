import type { ShareInfo } from '@/common/api/types/carManage'
import type { ExtensibleRecord } from '@/common/api/types/common'
import type { CopyText } from './copyTexts'

/** What goes with the pictures of one car. */
export function textsOfCar(car: ExtensibleRecord, share: ShareInfo, price: unknown): CopyText[] {
  const { registrationDate } = car
  const name = car.name ?? ''
  const mileage = car.drivenDistance || ''
  const sold = /面议$/.test(String(price)) ? '价格面议' : `仅售${price || '-'}`
  const nickname = share.nickname ?? ''
  const phone = share.sharerPhone || '-'
  const lines = (...texts: string[]) => texts.join('\n')
  /** A part that nothing is known of is left out with its words. */
  const sentence = (...parts: unknown[]) => parts.filter(Boolean).join('，')
  return [
    {
      title: '标准版',
      text: lines(
        `【🚗车辆名称】${name}`,
        `【🚗上牌时间】${registrationDate || '-'}`,
        `【🚗行驶里程】${mileage || '-'}`,
        `【🚗车辆价格】${price || '暂无'}`,
        `【🚗联系方式】${phone}`,
        `【🚗诚信车商】${share.storeName || '-'}`,
      ),
    },
    {
      title: '简洁版',
      text: lines('💥好车推荐💥', `${sentence(name, sold)}。${nickname}24小时在线，等你来撩${phone}`),
    },
    {
      title: '新车到店',
      text: lines('新车到店！', sentence(name, mileage), sold, `联系方式：${nickname}${phone}`, ''),
    },
    {
      title: '热门好车',
      text: lines(
        '🦋抢手好货',
        sentence(name, mileage && `行驶里程${mileage}`, sold),
        `感兴趣的小伙伴，随时找我。${phone}全天候为你开机`,
      ),
    },
    { title: '自定义', text: '' },
  ]
}
