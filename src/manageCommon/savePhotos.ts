import { logError } from '@/common/helpers/logError'
import { requestSavePermission } from '@/common/helpers/permissions'
import { host } from '@/host'
import { openLoading, toast } from '@/runtime'

/** The photos that were saved before a download failed. A second attempt with the same photos skips them. */
let incompleteDownload = { key: '', savedUrls: new Set<string>() }

/**
 * Saves photos to the album of the phone, and shows the result. Loads them one after the other, because connections
 * may be slow.
 */
export async function savePhotos(urls: string[]): Promise<void> {
  if (!urls.length || !(await requestSavePermission())) return
  const key = urls.join()
  if (incompleteDownload.key !== key) incompleteDownload = { key, savedUrls: new Set() }
  const { savedUrls } = incompleteDownload
  const missingUrls = urls.filter(url => !savedUrls.has(url))
  const closeLoading = openLoading('下载中', { hasTimeout: false })
  try {
    for (const url of missingUrls) {
      const { status, path } = await host.download({ url })
      // The photo doesn't exist any more. Continue with the next one.
      if (status !== 200) continue
      await host.saveToAlbum({ path })
      savedUrls.add(url)
    }
  } catch (error) {
    logError(error)
  } finally {
    closeLoading()
  }
  const failedCount = urls.filter(url => !savedUrls.has(url)).length
  toast(failedCount ? `${failedCount}张图片下载失败，请重试` : '下载成功，前去相册查看！')
  // After a complete download, the user can save the same photos again.
  if (!failedCount) savedUrls.clear()
}
