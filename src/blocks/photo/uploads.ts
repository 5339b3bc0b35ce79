import { onScopeDispose, ref, type Ref } from 'vue'
import { createTaskLimiter } from '@/common/api/taskLimiter'
import { fileUpload } from '@/common/api/module/fileManage'
import type { FileUploadParams, StoredFile } from '@/common/api/types/fileManage'
import { host } from '@/host'
import { openLoading, toast } from '@/runtime'

/** A photo that isn't on the server yet. */
export interface PhotoUpload {
  /** The photo's file on the phone. */
  path: string
  /** Whether the upload has failed. A failed photo stays in the list, so that the user can upload it again. */
  failed: boolean
}

/** Returns a signal that cancels the uploads of a screen when the user leaves the screen. */
export function useLeaveSignal(): AbortSignal {
  const controller = new AbortController()
  onScopeDispose(() => controller.abort())
  return controller.signal
}

/**
 * Compresses only two photos at a time. Compressing a large photo needs 100 MB of memory, and the phone ends an app that
 * uses too much.
 */
const limitCompression = createTaskLimiter(2)

/**
 * Uploads the photos of a form. `getCodes` is called just before a photo is sent, and returns the codes of its slot.
 * `onUploaded` puts the uploaded photo into the form.
 */
export function usePhotoUploads<Upload extends PhotoUpload>(
  getCodes: (upload: Upload) => Omit<FileUploadParams, 'filePath'>,
  onUploaded: (file: StoredFile, upload: Upload) => unknown,
) {
  const uploads = ref([]) as Ref<Upload[]>
  const signal = useLeaveSignal()
  /** Resolves when all uploads that have been started so far have succeeded or failed. */
  let allUploads: Promise<unknown> = Promise.resolve()
  /**
   * Resolves when all promises that `onUploaded` has returned are settled. For example, the server may still be
   * reading the text of a vehicle license. The uploads of other photos don't wait for this.
   */
  let onUploadedCalls: Promise<unknown> = Promise.resolve()

  /** Compresses and uploads one photo. Adds it to the form when all earlier uploads have ended. */
  async function uploadPhoto(upload: Upload, earlierUploads: Promise<unknown>): Promise<void> {
    try {
      const filePath = await limitCompression(async () => {
        signal.throwIfAborted()
        return compressPhoto(upload.path)
      })
      const { data } = await fileUpload({ filePath, ...getCodes(upload), hideLoading: true, signal })
      // A small photo may be uploaded before an earlier, larger one. The form must keep the order in which the user
      // chose them.
      await earlierUploads
      signal.throwIfAborted()
      removeUpload(upload)
      onUploadedCalls = Promise.all([onUploadedCalls, onUploaded(data, upload)])
    } catch {
      upload.failed = true
    }
  }
  /** Starts an upload, or repeats one that has failed. */
  function send(upload: Upload): void {
    upload.failed = false
    allUploads = Promise.all([allUploads, uploadPhoto(upload, allUploads)])
  }
  /** Adds a photo to the list and starts its upload. */
  function add(upload: Omit<Upload, 'failed'>): void {
    uploads.value.push({ ...upload, failed: false } as Upload)
    send(uploads.value.at(-1)!)
  }
  function removeUpload(removedUpload: Upload): void {
    uploads.value = uploads.value.filter(upload => upload !== removedUpload)
  }
  /** Resolves when no upload and no `onUploaded` call is running any more. Failed uploads don't reject it. */
  const waitForUploads = () => allUploads.then(() => onUploadedCalls)

  return { uploads, add, send, removeUpload, waitForUploads }
}

/**
 * Returns the path of a smaller copy of a photo. Always upload the copy: the original file may contain the location
 * where the photo was taken, which must not leave the phone.
 */
async function compressPhoto(path: string): Promise<string> {
  const compressedPhoto = await host.compressImage({ path, quality: 80 })
  return compressedPhoto.path
}

/** Compresses a photo before an upload for which the user waits. Shows "上传中" from the beginning. */
export async function compressWithLoading(path: string): Promise<string> {
  const endLoading = openLoading('上传中', { hasTimeout: false })
  try {
    return await compressPhoto(path)
  } catch (error) {
    toast('文件处理失败，请重试')
    throw error
  } finally {
    endLoading()
  }
}
