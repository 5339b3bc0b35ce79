import { getPlateTemplateList } from '@/common/api/module/carManage'
import type { Id } from '@/common/api/types/common'
import { toast, type Page } from '@/runtime'
import type { EditablePhoto } from './photoVersions'

declare module '@/runtime' {
  interface ChannelMessages {
    DataCarImgList: { carImgList: EditablePhoto[]; coverImgUrl?: string; coverTemplateId?: Id }
    AcceptDataCarImgList: EditablePhoto[]
  }
}

/**
 * Opens the screen that covers the number plates on a car's photos. If there are several templates for the cover,
 * the user picks one of them first.
 */
export async function openPlateCover(page: Page, id: Id, carImgList: EditablePhoto[]): Promise<void> {
  if (!carImgList.length) return toast('未上传车辆图片')
  const { data } = await getPlateTemplateList({})
  if (!page.isTop()) return
  const templates = data ?? []
  if (templates.length === 1) {
    const template = templates[0]!
    const url = '/manageOther/manageBlockLicensePlateCarImg/manageBlockLicensePlateCarImg'
    const screen = await page.open(url, { id })
    screen.emit('DataCarImgList', {
      carImgList,
      coverImgUrl: template.previewImageUrl,
      coverTemplateId: template.id,
    })
  } else {
    const url = '/manageOther/manageBlockLicensePlateTemplate/manageBlockLicensePlateTemplate'
    const screen = await page.open(url, { id })
    screen.emit('AcceptDataCarImgList', carImgList)
  }
}
