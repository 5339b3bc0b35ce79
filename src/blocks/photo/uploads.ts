import { onScopeDispose, ref, type Ref } from 'vue'
import { createTaskLimiter } from '@/common/api/taskLimiter'
import { fileUpload } from '@/common/api/module/fileManage'
import type { FileUploadParams, StoredFile } from '@/common/api/types/fileManage'
import { host } from '@/host'
import { openLoading, toast } from '@/runtime'

/** A picture that the service doesn't have yet. One that failed stays, to be sent again. */
export interface PhotoUpload {
  path: string
  failed: boolean
}

/** Ends what is sent for a screen once it has been left: nobody waits for it. */
export function useLeaveSignal(): AbortSignal {
  const left = new AbortController()
  onScopeDispose(() => left.abort())
  return left.signal
}

/** A large photo takes 100 MB while it is drawn: with many at once the phone would end the app. */
const drawings = createTaskLimiter(2)

/**
 * The pictures of a form that are on their way. `codesOf` names the place of one that is sent now; `arrived` takes what
 * the service has stored.
 */
export function usePhotoUploads<Upload extends PhotoUpload>(
  getCodes: (upload: Upload) => Omit<FileUploadParams, 'filePath'>,
  onUploaded: (file: StoredFile, upload: Upload) => unknown,
) {
  const uploads = ref([]) as Ref<Upload[]>
  const signal = useLeaveSignal()
  let transfers: Promise<unknown> = Promise.resolve()
  /** What `arrived` still does, such as reading a licence: the next photos don't wait for it. */
  let followUps: Promise<unknown> = Promise.resolve()

  async function transfer(upload: Upload, earlier: Promise<unknown>): Promise<void> {
    try {
      const filePath = await drawings(async () => {
        signal.throwIfAborted()
        return compressed(upload.path)
      })
      const { data } = await fileUpload({ filePath, ...getCodes(upload), hideLoading: true, signal })
      // They stand in the order in which they were chosen, whichever the service has first.
      await earlier
      signal.throwIfAborted()
      removeUpload(upload)
      followUps = Promise.all([followUps, onUploaded(data, upload)])
    } catch {
      upload.failed = true
    }
  }
  function send(upload: Upload): void {
    upload.failed = false
    transfers = Promise.all([transfers, transfer(upload, transfers)])
  }
  function add(upload: Omit<Upload, 'failed'>): void {
    uploads.value.push({ ...upload, failed: false } as Upload)
    send(uploads.value.at(-1)!)
  }
  const removeUpload = (upload: Upload) => (uploads.value = uploads.value.filter(it => it !== upload))
  /** Resolves when nothing is on its way any more. */
  const settled = () => transfers.then(() => followUps)

  return { uploads, add, send, removeUpload, waitForUploads: settled }
}

/** A smaller version, drawn anew. The picked file may tell where it was taken: it never leaves the phone. */
async function compressed(path: string): Promise<string> {
  return (await host.compressImage({ path, quality: 80 })).path
}

/** The same for a picture whose upload the user waits for: from the start he sees that it is on its way. */
export async function compressWithLoading(path: string): Promise<string> {
  const endLoading = openLoading('上传中', { hasTimeout: false })
  try {
    return await compressed(path)
  } catch (failure) {
    toast('文件处理失败，请重试')
    throw failure
  } finally {
    endLoading()
  }
}
