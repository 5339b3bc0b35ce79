import { http, readFile, type HttpRequest } from '@/host/http'
import { secureStorage } from '@/host/storage'
import { openLoading, toast } from '@/runtime'
import { settings } from '@/settings'
import { tokenKey, type ResponseEnvelope } from '../request'
import type { DragRecord, FileUploadParams, SortedPhoto, StoredFile } from '../types/fileManage'

interface Call {
  method?: HttpRequest['method']
  path: string
  /** Text of the loading box; a call without one works unseen. */
  loading?: string
  form?: FormData
  json?: unknown
  /** Finds what a success can't do without. */
  due?: (data: never) => unknown
}

/**
 * The file service is called past the request layer: its box stays until the upload ends, and no answer of it
 * ends the sign-in. Only an answer that brings what was asked for is a success.
 */
async function call<Data>({
  method = 'POST',
  path,
  loading,
  form,
  json,
  due,
}: Call): Promise<ResponseEnvelope<Data>> {
  const endLoading = loading === undefined ? undefined : openLoading(loading, { forcedEnd: false })
  const headers: Record<string, string> = { Authorization: secureStorage.get(tokenKey) }
  if (json !== undefined) headers['content-type'] = 'application/json'
  try {
    const url = `${settings.baseUrl}erp-manage-file/${path}`
    const answer = await http({ method, url, headers, body: form ?? JSON.stringify(json) })
    const envelope = parse<Data>(answer.text)
    const { code, data } = envelope
    // "00000" and small numbers; a number like 500 is a failure, whatever its sign.
    const succeeded = answer.status === 200 && code !== '' && Number(code) >= 0 && Number(code) < 300
    if (succeeded && (!due || due(data as never))) return envelope
    if (loading !== undefined) toast(envelope.msg || envelope.message || '文件处理失败，请重试')
    throw envelope
  } finally {
    endLoading?.()
  }
}

function parse<Data>(text: string): ResponseEnvelope<Data> {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {} as ResponseEnvelope<Data>
  }
}

async function formWith(filePath: string, fields: object = {}): Promise<FormData> {
  const form = new FormData()
  form.append('file', await readFile(filePath), 'photo.jpg')
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value))
  return form
}

/** Stores a photo for the slot that the three codes name. */
export async function fileUpload({ filePath, isOpenAutoClassification = 0, ...codes }: FileUploadParams) {
  const form = await formWith(filePath, { ...codes, isOpenAutoClassification })
  return call<StoredFile>({
    path: 'file/upload',
    loading: '上传中',
    form,
    due: (file: StoredFile) => file?.url,
  })
}

/** Stores a picture that belongs to no slot; `data` is its address. */
export async function fileUploadOnly({ filePath }: { filePath: string }) {
  return call<string>({
    path: 'file/uploadFile',
    loading: '上传中',
    form: await formWith(filePath),
    due: url => url,
  })
}

/** Paints over what identifies the car; `data` is the new picture's address. */
export const fileImgMask = (params: { url: string }) =>
  call<string>({ path: 'file/maskImage', loading: '自动涂抹中', json: params, due: url => url })

/** Assigns photos to the slots in which they belong. */
export const fileImgSort = (photos: SortedPhoto[]) =>
  call<SortedPhoto[]>({ method: 'PUT', path: 'file/imageSorting', loading: '一键排序中', json: photos })

/** Tells the service which photos the user moved, so that it learns to sort. Nobody waits for it. */
export const fileDragRecordsSave = (photos: DragRecord[]): void => {
  call({ path: 'fileDragRecords/save', json: photos }).catch(() => {})
}
