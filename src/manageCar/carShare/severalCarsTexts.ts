import type { ShareInfo } from '@/common/api/types/carManage'
import type { CopyText } from './copyTexts'

/** Returns the texts that the user can paste next to several shared cars, or next to a shared list of cars. */
export function createSeveralCarsTexts({ storeName, sharerPhone, nickname }: ShareInfo): CopyText[] {
  const store = storeName || '-'
  const phone = sharerPhone || '-'
  return [
    { title: '标准版', text: `【诚信车商】${store}\n【车辆信息】微信扫码查看车源\n【联系方式】${phone}` },
    {
      title: '简洁版',
      text: `今天为你推荐的车辆，都是资深评估师检测，车况良好，外观内饰保养较好，详情请微信扫码咨询哦~先到先得~，联系方式：${phone}`,
    },
    {
      title: '新车到店',
      text: `——【${store}】——\n新车到店，车况精品，欢迎咨询！\n【车辆详情】微信扫码查看车源\n【联系方式】${nickname || '-'}${phone}\n`,
    },
    {
      title: '特价推荐',
      text: `今日特价好车，欢迎咨询，手慢无哦~\n【车辆详情】微信扫码查看车源\n【诚信车商】${store}\n【联系方式】${phone}`,
    },
    { title: '自定义', text: '' },
  ]
}
