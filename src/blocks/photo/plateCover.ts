import { getPlateTemplateList } from '@/common/api/module/carManage'
import type { Id } from '@/common/api/types/common'
import { toast, type Page } from '@/runtime'

declare module '@/runtime' {
  interface ChannelMessages {
    DataCarImgList: { carImgList: object[]; coverImgUrl?: string; coverTemplateId?: Id }
    AcceptDataCarImgList: object[]
  }
}

/** Opens the covering of number plates on a car's photos; the template is only asked for when there are several. */
export async function openPlateCover(page: Page, id: Id, carImgList: object[]): Promise<void> {
  if (!carImgList.length) return toast('未上传车辆图片')
  const { data } = await getPlateTemplateList({})
  if (!page.isTop()) return
  const [only, ...others] = data ?? []
  if (only && !others.length) {
    const url = '/manageOther/manageBlockLicensePlateCarImg/manageBlockLicensePlateCarImg'
    const screen = await page.open(url, { id })
    screen.emit('DataCarImgList', { carImgList, coverImgUrl: only.previewImageUrl, coverTemplateId: only.id })
  } else {
    const url = '/manageOther/manageBlockLicensePlateTemplate/manageBlockLicensePlateTemplate'
    const screen = await page.open(url, { id })
    screen.emit('AcceptDataCarImgList', carImgList)
  }
}
