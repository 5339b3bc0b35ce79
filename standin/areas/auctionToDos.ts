import dayjs from 'dayjs'
import { envelope, on, getPage, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { today } from '../records/log'
import { getAuctionRows } from './auction'
import { addToDos } from './toDos'

const [waiting, running, sold, won] = [0, 1, 4, 7]

/** Cars that wait to be sent to the auction, for bids, or for the end of their deal. */
addToDos(4, 'erp-manage-auction/v2/GavelryAuction', ({ world }) =>
  getAuctionRows(world)
    .filter(({ auctionStatus }) => [waiting, running, won].includes(auctionStatus))
    .map(row => ({
      title: `拍卖：${row.vehicleName}`,
      date: today(),
      row: { ...row, vehicleNumber: row.vehicleCode, sendUser: row.sendUserName },
    })),
)

const paperworkStatusNames = ['待办证', '办证中', '已完成']
/** Sold cars whose documents are being prepared for the buyer. */
const getPaperworkRows = (call: ApiCall) =>
  getAuctionRows(call.world)
    .filter(({ auctionStatus }) => auctionStatus === sold)
    .map((car, index) => {
      const status = 1 + (index % 3)
      const site = `http://${call.headers.host ?? 'localhost'}/standin/picture/poster`
      return {
        ...{ ...car, id: undefined, sendTime: car.sendTime?.slice(0, 10), status },
        statusName: paperworkStatusNames[status - 1],
        accreditationStatusName: paperworkStatusNames[status - 1],
        gavelryAuctionId: car.id,
        isShowPickUpEdit: status === 2,
        accreditationDetailsUrl: `${site}/${encodeURIComponent('办证进度')}.png`,
        pickUpAssignmentEditUrl: `${site}/${encodeURIComponent('交车单')}.png`,
      }
    })
addToDos(5, 'erp-manage-auction/v2/Accreditation', call =>
  getPaperworkRows(call)
    .filter(row => row.status < 3)
    .map(row => ({
      title: `办证：${row.vehicleName}`,
      date: dayjs(row.sendTime).add(7, 'day').format('YYYY-MM-DD'),
      row,
    })),
)

on.post('erp-manage-auction/Accreditation/pageList', call => {
  const { storeId, regionId, keywords, status } = call.params
  const found = filterRows(getPaperworkRows(call), { ...call, params: { storeId, regionId, keywords } })
  const states = paperworkStatusNames.map((name, index) => ({ status: index + 1, name }))
  return envelope({
    ...getPage(
      found.filter(row => !status || row.status === Number(status)),
      call.params,
    ).fields,
    extraInfo: [
      { status: null, name: '全部', count: found.length },
      ...states.map(it => ({ ...it, count: found.filter(row => row.status === it.status).length })),
    ],
  })
})
