import { createTaskLimiter } from '@/common/api/taskLimiter'
import { sendHttpRequest, readFile } from '@/host/http'
import { retryOnConnectionLoss, loadingTimeoutMs } from '@/host/connection'
import { secureStorage } from '@/host/storage'
import { openLoading, toast } from '@/runtime'
import { settings } from '@/settings'
import { isSuccessCode, parseJson, tokenKey, type ResponseEnvelope } from '../request'
import type { DragRecord, FileUploadParams, SortedPhoto, StoredFile } from '../types/fileManage'

interface Call<Data> {
  method?: 'POST' | 'PUT'
  path: string
  body: FormData | object
  /** Text of the loading box. A call without one works unseen. */
  loading?: string
  hideLoading?: boolean
  signal?: AbortSignal
  /** What the answer must bring to be a success. */
  brings?(data: Data | null): unknown
}

/**
 * The file service is called past the request layer: its box stays until the upload ends, and no answer of it
 * ends the sign-in.
 */
async function call<Data>({ method = 'POST', path, body, loading, hideLoading, signal, brings }: Call<Data>) {
  const endLoading = loading && !hideLoading ? openLoading(loading, { hasTimeout: false }) : undefined
  const isForm = body instanceof FormData
  const headers: Record<string, string> = { Authorization: secureStorage.get(tokenKey) }
  if (!isForm) headers['content-type'] = 'application/json'
  try {
    const url = `${settings.baseUrl}erp-manage-file/${path}`
    const request = { method, url, headers, body: isForm ? body : JSON.stringify(body), signal }
    const send = () => sendHttpRequest(request)
    const { status, text } = await (isForm
      ? retryOnConnectionLoss(send, { signal, timeoutMs: endLoading && loadingTimeoutMs })
      : send())
    const envelope = parseJson(text) as ResponseEnvelope<Data> | undefined
    // "00000" and small numbers: a code like 500 is a failure.
    const accepted = isSuccessCode(envelope?.code) && Number(envelope?.code) < 300
    if (envelope && accepted && status === 200 && (!brings || brings(envelope.data))) {
      return envelope as { data: Data }
    }
    if (loading) toast((!accepted && (envelope?.msg || envelope?.message)) || '文件处理失败，请重试')
    throw envelope
  } finally {
    endLoading?.()
  }
}

async function formWith(filePath: string, fields: object = {}): Promise<FormData> {
  const form = new FormData()
  const file = await readFile(filePath)
  // A native app may serve its photos without a type.
  form.append('file', file.slice(0, file.size, file.type || 'image/jpeg'), 'photo.jpg')
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value))
  return form
}

const uploads = createTaskLimiter(2)

/** Stores a photo for the slot that the three codes name. Of many only a few are on their way at a time. */
export const fileUpload = ({
  filePath,
  isOpenAutoClassification = 0,
  hideLoading,
  signal,
  ...codes
}: FileUploadParams) =>
  uploads(async () => {
    signal?.throwIfAborted()
    return call<StoredFile>({
      path: 'file/upload',
      body: await formWith(filePath, { ...codes, isOpenAutoClassification }),
      loading: '上传中',
      hideLoading,
      signal,
      brings: file => file?.url,
    })
  })

/** Stores a picture that belongs to no slot; `data` is its address. */
export const fileUploadOnly = async ({ filePath, signal }: Pick<FileUploadParams, 'filePath' | 'signal'>) =>
  call<string>({
    path: 'file/uploadFile',
    body: await formWith(filePath),
    loading: '上传中',
    signal,
    brings: url => url,
  })

/** Paints over what identifies the car; `data` is the new picture's address. */
export const fileImgMask = (body: { url: string }) =>
  call<string>({ path: 'file/maskImage', body, loading: '自动涂抹中', brings: url => url })

/** Assigns photos to the slots in which they belong. */
export const fileImgSort = (body: SortedPhoto[]) =>
  call<SortedPhoto[]>({
    method: 'PUT',
    path: 'file/imageSorting',
    body,
    loading: '一键排序中',
    brings: photos => photos,
  })

/** Tells the service which photos the user moved, so that it learns to sort. Nobody waits for it. */
export const fileDragRecordsSave = (body: DragRecord[]): void => {
  call({ path: 'fileDragRecords/save', body }).catch(() => {})
}
