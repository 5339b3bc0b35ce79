import { mayUseAlbum } from '@/common/helpers/permissions'
import { host } from '@/host'
import { openLoading, toast } from '@/runtime'

/** Saves pictures to the phone's album and says how it went. */
export async function savePhotos(urls: string[]): Promise<void> {
  if (!urls.length || !(await mayUseAlbum())) return
  const endLoading = openLoading('下载中', { forcedEnd: false })
  const saved = await Promise.allSettled(
    urls.map(async url => {
      const { status, path } = await host.download({ url })
      if (status !== 200) throw new Error(`${url}: ${status}`)
      await host.saveToAlbum({ path })
    }),
  )
  endLoading()
  const failed = saved.filter(({ status }) => status === 'rejected').length
  toast(failed ? `${failed}张图片下载失败，请重试` : '下载成功，前去相册查看！')
}
