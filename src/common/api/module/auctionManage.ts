import { form, get, post } from '../endpoint'
import type {
  AuctionEntry,
  AuctionForm,
  AuctionOperation,
  AuctionRow,
  AuctionSession,
  Bid,
  CertificateTask,
  CertificateTaskQuery,
  PickUp,
  SendOutRecord,
} from '../types/auctionManage'
import type { By, ById, ListViewQuery, LogRow, RecordTabQuery, TodoData, TodoQuery } from '../types/common'

// Sending a car to the auction

export const getGavelryAuctionInfo = get<By<'vehicleId'>, AuctionForm>(
  'erp-manage-auction/GavelryAuction/getGavelryAuctionInfo/{vehicleId}',
  form,
)
export const getGavelrySessionList = get<By<'vehicleId'>, AuctionSession[]>(
  'erp-manage-auction/GavelryAuction/getGavelrySessionList/{vehicleId}',
  form,
)
/** "A0412" is a warning without a toast: the user decides. */
export const sendGavelryAuction = post<AuctionForm>('erp-manage-auction/GavelryAuction/sendGavelryAuction')

// Cars in the auction

export const getGavelryAuction = post<ListViewQuery, AuctionRow[]>(
  'erp-manage-auction/GavelryAuction/app/getPage',
)
export const getAppAuctionDetails = get<ById, AuctionEntry>(
  'erp-manage-auction/GavelryAuction/getAppDetails/{id}',
  form,
)
export const gavelryAuctionOperate = post<AuctionOperation>(
  'erp-manage-auction/GavelryAuction/gavelryAuctionOperate',
)
export const getAuctionRecord = get<By<'vehicleId'>, SendOutRecord[]>(
  'erp-manage-auction/GavelryAuction/getRecord/{vehicleId}',
)
export const getPriceRecord = get<ById, Bid[]>('erp-manage-auction/GavelryAuction/getPriceRecord/{id}', form)
export const getGavelryLogList = get<RecordTabQuery<'vehicleId'>, LogRow[]>(
  'erp-manage-auction/gavelryAuctionOperateLog/pageList',
  form,
)
export const getAuctionList = post<TodoQuery, TodoData>(
  'erp-manage-auction/v2/GavelryAuction/taskPageList',
  form,
)

// Collecting a sold car, and its papers

export const getDeliveryVehicleCode = get<{ deliveryVehicleCode: string }, PickUp>(
  'erp-manage-auction/GavelryAuction/getDeliveryVehicleCode',
  form,
)
export const getAccreditationTaskList = post<TodoQuery, TodoData<CertificateTask>>(
  'erp-manage-auction/v2/Accreditation/taskPageList',
  form,
)
/** `extraInfo` holds the states to choose from, each with its number. */
export const getAccreditationList = post<CertificateTaskQuery, CertificateTask[]>(
  'erp-manage-auction/Accreditation/pageList',
)
