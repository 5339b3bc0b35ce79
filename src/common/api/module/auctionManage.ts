import { form, get, post } from '../endpoint'
import type {
  GavelryAuctionOperateParams,
  GetAccreditationListParams,
  GetAccreditationTaskListParams,
  GetAuctionListParams,
  GetDeliveryVehicleCodeParams,
  GetGavelryAuctionParams,
  GetGavelryLogListParams,
} from '../types/auctionManage'
import type { By, ById, ListData, OpenRecord } from '../types/common'

export const getGavelryAuctionInfo = get<By<'vehicleId'>, OpenRecord>(
  'erp-manage-auction/GavelryAuction/getGavelryAuctionInfo/{vehicleId}',
  form,
)
export const sendGavelryAuction = post<object, OpenRecord>(
  'erp-manage-auction/GavelryAuction/sendGavelryAuction',
)
export const getGavelrySessionList = get<By<'vehicleId'>, OpenRecord>(
  'erp-manage-auction/GavelryAuction/getGavelrySessionList/{vehicleId}',
  form,
)
export const getGavelryAuction = post<GetGavelryAuctionParams, OpenRecord[]>(
  'erp-manage-auction/GavelryAuction/app/getPage',
)
export const getAppAuctionDetails = get<ById, OpenRecord>(
  'erp-manage-auction/GavelryAuction/getAppDetails/{id}',
  form,
)
export const getAuctionRecord = get<By<'vehicleId'>, OpenRecord>(
  'erp-manage-auction/GavelryAuction/getRecord/{vehicleId}',
)
export const getGavelryLogList = get<GetGavelryLogListParams, OpenRecord[]>(
  'erp-manage-auction/gavelryAuctionOperateLog/pageList',
  form,
)
export const getPriceRecord = get<ById, OpenRecord>(
  'erp-manage-auction/GavelryAuction/getPriceRecord/{id}',
  form,
)
export const gavelryAuctionOperate = post<GavelryAuctionOperateParams, OpenRecord>(
  'erp-manage-auction/GavelryAuction/gavelryAuctionOperate',
)
export const getDeliveryVehicleCode = get<GetDeliveryVehicleCodeParams, OpenRecord>(
  'erp-manage-auction/GavelryAuction/getDeliveryVehicleCode',
  form,
)
export const getAccreditationTaskList = post<GetAccreditationTaskListParams, ListData>(
  'erp-manage-auction/v2/Accreditation/taskPageList',
  form,
)
export const getAuctionList = post<GetAuctionListParams, OpenRecord[]>(
  'erp-manage-auction/v2/GavelryAuction/taskPageList',
  form,
)
export const getAccreditationList = post<GetAccreditationListParams, OpenRecord[]>(
  'erp-manage-auction/Accreditation/pageList',
)
