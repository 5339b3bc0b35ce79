import dayjs from 'dayjs'
import { envelope, on, getPage, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { today } from '../records/log'
import { auctionRows } from './auction'
import { addToDos } from './toDos'

const [waiting, running, sold, won] = [0, 1, 4, 7]

/** Cars that wait to be sent, for bids, or for the end of their deal. */
addToDos(4, 'erp-manage-auction/v2/GavelryAuction', ({ world }) =>
  auctionRows(world)
    .filter(({ auctionStatus }) => [waiting, running, won].includes(auctionStatus))
    .map(row => ({
      title: `拍卖：${row.vehicleName}`,
      date: today(),
      row: { ...row, vehicleNumber: row.vehicleCode, sendUser: row.sendUserName },
    })),
)

const paperStates = ['待办证', '办证中', '已完成']
/** Sold cars whose papers go to the buyer: within a week of the sale. */
const papers = (call: ApiCall) =>
  auctionRows(call.world)
    .filter(({ auctionStatus }) => auctionStatus === sold)
    .map((car, at) => {
      const status = 1 + (at % 3)
      const site = `http://${call.headers.host ?? 'localhost'}/standin/picture/poster`
      return {
        ...{ ...car, id: undefined, sendTime: car.sendTime?.slice(0, 10), status },
        statusName: paperStates[status - 1],
        accreditationStatusName: paperStates[status - 1],
        gavelryAuctionId: car.id,
        isShowPickUpEdit: status === 2,
        accreditationDetailsUrl: `${site}/${encodeURIComponent('办证进度')}.png`,
        pickUpAssignmentEditUrl: `${site}/${encodeURIComponent('交车单')}.png`,
      }
    })
addToDos(5, 'erp-manage-auction/v2/Accreditation', call =>
  papers(call)
    .filter(row => row.status < 3)
    .map(row => ({
      title: `办证：${row.vehicleName}`,
      date: dayjs(row.sendTime).add(7, 'day').format('YYYY-MM-DD'),
      row,
    })),
)

on.post('erp-manage-auction/Accreditation/pageList', call => {
  const { storeId, regionId, keywords, status } = call.params
  const found = filterRows(papers(call), { ...call, params: { storeId, regionId, keywords } })
  const states = paperStates.map((name, at) => ({ status: at + 1, name }))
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
