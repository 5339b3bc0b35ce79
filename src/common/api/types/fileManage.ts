import type { Id } from './common'

export interface FileUploadParams {
  filePath: string
  fileCode: string
  formCode: string
  typeCode: string
  isOpenAutoClassification?: 0 | 1
  /** Hides the loading overlay, for screens that show the progress in the slot of the photo. */
  hideLoading?: boolean
  /** Cancels the upload when the user leaves the screen. */
  signal?: AbortSignal
}

export interface StoredFile {
  id: Id
  url: string
}

export interface SortedPhoto {
  fileCode: string
  url: string
  fileId?: Id
}

export interface DragRecord {
  newFileCode: string
  oldFileCode: string
  url: string
  coveredImgUrl?: string
  blurredBackgroundUrl?: string
}
