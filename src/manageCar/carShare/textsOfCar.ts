/*
 * Builds the suggested texts for one car from its details, the contact data of the share and a
 * price that is inserted as given. The last suggestion is empty, so the user can start from
 * nothing.
 */
import type { ShareInfo } from '@/common/api/types/carManage'
import type { OpenRecord } from '@/common/api/types/common'
import type { CopyText } from './copyTexts'

/** What goes with the pictures of one car. */
export function textsOfCar(car: OpenRecord, share: ShareInfo, price: unknown): CopyText[] {
  const { registrationDate } = car
  const name = car.name ?? ''
  // `??` replaces only null and undefined, so a mileage of 0 is kept.
  const mileage = car.drivenDistance ?? ''
  const nickname = share.nickname ?? ''
  // `||` also turns an empty phone number into a dash.
  const phone = share.sharerPhone || '-'
  // An empty last argument makes the text end with a line break: "a" and "" become "a\n".
  const lines = (...texts: string[]) => texts.join('\n')
  return [
    {
      title: '标准版',
      text: lines(
        `【🚗车辆名称】${name}`,
        `【🚗上牌时间】${registrationDate || '-'}`,
        `【🚗行驶里程】${mileage}`,
        `【🚗车辆价格】${price || '暂无'}`,
        `【🚗联系方式】${phone}`,
        `【🚗诚信车商】${share.storeName || '-'}`,
      ),
    },
    {
      title: '简洁版',
      text: lines('💥好车推荐💥', `${name}，仅售${price || '-'}。${nickname}24小时在线，等你来撩${phone}`),
    },
    {
      title: '新车到店',
      text: lines(
        '新车到店！',
        `${name}，${mileage}`,
        `仅售${price || '-'}`,
        `联系方式：${nickname}${phone}`,
        '',
      ),
    },
    {
      title: '热门好车',
      text: lines(
        '🦋抢手好货',
        `${name}，行驶里程${mileage}，仅售${price || '-'}`,
        `感兴趣的小伙伴，随时找我。${phone}全天候为你开机`,
      ),
    },
    { title: '自定义', text: '' },
  ]
}
