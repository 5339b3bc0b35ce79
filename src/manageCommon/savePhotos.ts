import { logError } from '@/common/helpers/logError'
import { requestSavePermission } from '@/common/helpers/permissions'
import { host } from '@/host'
import { openLoading, toast } from '@/runtime'

/** What an unfinished try has saved: the next one for the same pictures goes on from there. */
let unfinished = { asked: '', saved: new Set<string>() }

/** Saves pictures to the phone's album, one after the other for the sake of slow lines, and says how it went. */
export async function savePhotos(urls: string[]): Promise<void> {
  if (!urls.length || !(await requestSavePermission())) return
  const asked = urls.join()
  if (unfinished.asked !== asked) unfinished = { asked, saved: new Set() }
  const { saved } = unfinished
  const endLoading = openLoading('下载中', { hasTimeout: false })
  try {
    for (const url of urls.filter(url => !saved.has(url))) {
      const { status, path } = await host.download({ url })
      // A picture that is gone holds up no other.
      if (status !== 200) continue
      await host.saveToAlbum({ path })
      saved.add(url)
    }
  } catch (error) {
    logError(error)
  } finally {
    endLoading()
  }
  const missing = urls.filter(url => !saved.has(url)).length
  toast(missing ? `${missing}张图片下载失败，请重试` : '下载成功，前去相册查看！')
  if (!missing) saved.clear()
}
