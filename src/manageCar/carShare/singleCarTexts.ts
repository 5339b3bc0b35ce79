import type { SharedCar, ShareInfo } from '@/common/api/types/carManage'
import type { CopyText } from './copyTexts'

/** Returns the texts that the user can paste next to the images of a single car. */
export function createSingleCarTexts(car: SharedCar, share: ShareInfo, price: unknown): CopyText[] {
  const { registrationDate } = car
  const name = car.name ?? ''
  const mileage = car.drivenDistance || ''
  const priceText = /面议$/.test(String(price)) ? '价格面议' : `仅售${price || '-'}`
  const nickname = share.nickname ?? ''
  const phone = share.sharerPhone || '-'
  const joinLines = (...lines: string[]) => lines.join('\n')
  /** Joins the parts of a sentence. Parts without a value are left out. */
  const joinParts = (...parts: unknown[]) => parts.filter(Boolean).join('，')
  return [
    {
      title: '标准版',
      text: joinLines(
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
      text: joinLines(
        '💥好车推荐💥',
        `${joinParts(name, priceText)}。${nickname}24小时在线，等你来撩${phone}`,
      ),
    },
    {
      title: '新车到店',
      text: joinLines('新车到店！', joinParts(name, mileage), priceText, `联系方式：${nickname}${phone}`, ''),
    },
    {
      title: '热门好车',
      text: joinLines(
        '🦋抢手好货',
        joinParts(name, mileage && `行驶里程${mileage}`, priceText),
        `感兴趣的小伙伴，随时找我。${phone}全天候为你开机`,
      ),
    },
    { title: '自定义', text: '' },
  ]
}
