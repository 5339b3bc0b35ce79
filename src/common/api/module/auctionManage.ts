import { form, get, post, type Fields } from '../endpoint'

export const getGavelryAuctionInfo = get<Fields<'vehicleId'>>(
  'erp-manage-auction/GavelryAuction/getGavelryAuctionInfo/{vehicleId}',
  form,
)
export const sendGavelryAuction = post<object>('erp-manage-auction/GavelryAuction/sendGavelryAuction')
export const getGavelrySessionList = get<Fields<'vehicleId'>>(
  'erp-manage-auction/GavelryAuction/getGavelrySessionList/{vehicleId}',
  form,
)
export const getGavelryAuction = post<
  Fields<'listId' | 'storeId' | 'regionId' | 'pageNum' | 'pageSize' | 'order' | 'orderBy' | 'keywords'>
>('erp-manage-auction/GavelryAuction/app/getPage')
export const getAppAuctionDetails = get<Fields<'id'>>(
  'erp-manage-auction/GavelryAuction/getAppDetails/{id}',
  form,
)
export const getAuctionRecord = get<Fields<'vehicleId'>>(
  'erp-manage-auction/GavelryAuction/getRecord/{vehicleId}',
)
export const getGavelryLogList = get<Fields<'pageNum' | 'pageSize' | 'vehicleId'>>(
  'erp-manage-auction/gavelryAuctionOperateLog/pageList',
  form,
)
export const getPriceRecord = get<Fields<'id'>>('erp-manage-auction/GavelryAuction/getPriceRecord/{id}', form)
export const gavelryAuctionOperate = post<Fields<'auctionStatus' | 'id' | 'reservePrice'>>(
  'erp-manage-auction/GavelryAuction/gavelryAuctionOperate',
)
export const getDeliveryVehicleCode = get<Fields<'deliveryVehicleCode'>>(
  'erp-manage-auction/GavelryAuction/getDeliveryVehicleCode',
  form,
)
export const getAccreditationTaskList = post<
  Fields<'keywords' | 'regionId' | 'storeId' | 'status' | 'pageNum' | 'pageSize'>
>('erp-manage-auction/v2/Accreditation/taskPageList', form)
export const getAuctionList = post<
  Fields<'keywords' | 'regionId' | 'storeId' | 'status' | 'pageNum' | 'pageSize'>
>('erp-manage-auction/v2/GavelryAuction/taskPageList', form)
export const getAccreditationList = post<Fields<'keywords' | 'pageNum' | 'pageSize' | 'status' | 'storeId'>>(
  'erp-manage-auction/Accreditation/pageList',
)
