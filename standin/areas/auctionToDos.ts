import dayjs from 'dayjs'
import { envelope, on, getPage, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { today } from '../records/log'
import { AuctionState, getAuctionRows, toWebPageUrl } from './auction'
import { addToDos, ToDoType } from './toDos'

/**
 * The user must do something for cars in these states: send them to the auction, wait for bids, or complete the sale.
 */
const pendingStates: number[] = [AuctionState.waiting, AuctionState.running, AuctionState.bidWon]

addToDos(ToDoType.auction, 'erp-manage-auction/v2/GavelryAuction', ({ world }) =>
  getAuctionRows(world)
    .filter(({ auctionStatus }) => pendingStates.includes(auctionStatus))
    .map(row => ({
      title: `拍卖：${row.vehicleName}`,
      date: today(),
      row: { ...row, vehicleNumber: row.vehicleCode, sendUser: row.sendUserName },
    })),
)

const PaperworkStatus = { waiting: 1, running: 2, done: 3 } as const
const paperworkStatusNames = ['待办证', '办证中', '已完成']

/** Returns the cars that were sold in the auction, with the status of their documents for the buyer. */
const getPaperworkRows = (call: ApiCall) =>
  getAuctionRows(call.world)
    .filter(({ auctionStatus }) => auctionStatus === AuctionState.sold)
    .map((car, index) => {
      // The sample cars take turns with the three statuses, which have the codes 1 to 3.
      const status = 1 + (index % paperworkStatusNames.length)
      return {
        ...car,
        // The id of the car is in `gavelryAuctionId`. The paperwork itself has no id.
        id: undefined,
        sendTime: car.sendTime?.slice(0, 10),
        status,
        statusName: paperworkStatusNames[status - 1],
        accreditationStatusName: paperworkStatusNames[status - 1],
        gavelryAuctionId: car.id,
        isShowPickUpEdit: status === PaperworkStatus.running,
        accreditationDetailsUrl: toWebPageUrl(call, '办证进度'),
        pickUpAssignmentEditUrl: toWebPageUrl(call, '交车单'),
      }
    })

addToDos(ToDoType.paperwork, 'erp-manage-auction/v2/Accreditation', call =>
  getPaperworkRows(call)
    .filter(row => row.status !== PaperworkStatus.done)
    .map(row => ({
      title: `办证：${row.vehicleName}`,
      date: dayjs(row.sendTime).add(7, 'day').format('YYYY-MM-DD'),
      row,
    })),
)

on.post('erp-manage-auction/Accreditation/pageList', call => {
  const { storeId, regionId, keywords, status } = call.params
  const rows = filterRows(getPaperworkRows(call), { ...call, params: { storeId, regionId, keywords } })
  const getRowsWithStatus = (code: number) => rows.filter(row => row.status === code)
  const rowsToShow = status ? getRowsWithStatus(Number(status)) : rows
  const statusCounts = paperworkStatusNames.map((name, index) => {
    return { status: index + 1, name, count: getRowsWithStatus(index + 1).length }
  })
  return envelope({
    ...getPage(rowsToShow, call.params).fields,
    extraInfo: [{ status: null, name: '全部', count: rows.length }, ...statusCounts],
  })
})
