import type { Id } from './common'

export interface FileUploadParams {
  filePath: string
  fileCode: string
  formCode: string
  typeCode: string
  isOpenAutoClassification?: 0 | 1
  /** The photo's own place shows that it is on its way: no box covers the screen. */
  hideLoading?: boolean
  /** Ends with its screen. */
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
