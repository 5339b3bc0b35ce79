import { post, put, type Fields } from '../endpoint'

export const fileUpload = post<
  Fields<'filePath' | 'fileCode' | 'formCode' | 'typeCode' | 'isOpenAutoClassification'>
>('erp-manage-file/file/upload')
export const fileUploadOnly = post<Fields<'filePath'>>('erp-manage-file/file/uploadFile')
export const fileImgMask = post<Fields<'url'>>('erp-manage-file/file/maskImage')
export const fileImgSort = put<object>('erp-manage-file/file/imageSorting')
export const fileDragRecordsSave = post<object>('erp-manage-file/fileDragRecords/save')
