import { asForm, get, post } from '../endpoint'
import type {
  AuctionEntry,
  AuctionForm,
  AuctionOperation,
  AuctionRow,
  AuctionSession,
  AuctionTask,
  Bid,
  PaperworkTask,
  PaperworkTaskQuery,
  PickUp,
  AuctionRecord,
} from '../types/auctionManage'
import type {
  IdFields,
  WithId,
  ConfigurableListQuery,
  LogRow,
  RecordTabQuery,
  TodoData,
  TodoQuery,
} from '../types/common'

// Sending a car to the auction

export const getGavelryAuctionInfo = get<IdFields<'vehicleId'>, AuctionForm>(
  'erp-manage-auction/GavelryAuction/getGavelryAuctionInfo/{vehicleId}',
  asForm,
)
export const getGavelrySessionList = get<IdFields<'vehicleId'>, AuctionSession[]>(
  'erp-manage-auction/GavelryAuction/getGavelrySessionList/{vehicleId}',
  asForm,
)
/** Sends a car to the auction. The error "A0412" is a warning: the user can still decide to send the car. */
export const sendGavelryAuction = post<AuctionForm>('erp-manage-auction/GavelryAuction/sendGavelryAuction')

// Cars that are in the auction

export const getGavelryAuction = post<ConfigurableListQuery, AuctionRow[]>(
  'erp-manage-auction/GavelryAuction/app/getPage',
)
export const getAppAuctionDetails = get<WithId, AuctionEntry>(
  'erp-manage-auction/GavelryAuction/getAppDetails/{id}',
  asForm,
)
export const gavelryAuctionOperate = post<AuctionOperation>(
  'erp-manage-auction/GavelryAuction/gavelryAuctionOperate',
)
export const getAuctionRecord = get<IdFields<'vehicleId'>, AuctionRecord[]>(
  'erp-manage-auction/GavelryAuction/getRecord/{vehicleId}',
)
export const getPriceRecord = get<WithId, Bid[]>(
  'erp-manage-auction/GavelryAuction/getPriceRecord/{id}',
  asForm,
)
export const getGavelryLogList = get<RecordTabQuery<'vehicleId'>, LogRow[]>(
  'erp-manage-auction/gavelryAuctionOperateLog/pageList',
  asForm,
)
export const getAuctionList = post<TodoQuery, TodoData<AuctionTask>>(
  'erp-manage-auction/v2/GavelryAuction/taskPageList',
  asForm,
)

// Pick-up of a sold car, and its paperwork

export const getDeliveryVehicleCode = get<{ deliveryVehicleCode: string }, PickUp>(
  'erp-manage-auction/GavelryAuction/getDeliveryVehicleCode',
  asForm,
)
export const getAccreditationTaskList = post<TodoQuery, TodoData<PaperworkTask>>(
  'erp-manage-auction/v2/Accreditation/taskPageList',
  asForm,
)
/** Loads the cars whose paperwork must be done. `extraInfo` contains the number of cars for each status. */
export const getAccreditationList = post<PaperworkTaskQuery, PaperworkTask[]>(
  'erp-manage-auction/Accreditation/pageList',
)
