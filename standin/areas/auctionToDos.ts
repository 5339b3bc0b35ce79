import dayjs from 'dayjs'
import { envelope, on, paged, type Call } from '../api'
import { filtered } from '../listQuery'
import { cars } from '../records/cars'
import { carRow } from '../records/carViews'
import { today } from '../records/log'
import { placeOf } from '../records/organisation'
import { addToDos } from './toDos'

/** Cars that dealers bid for tonight. */
addToDos(4, 'erp-manage-auction/v2/GavelryAuction', ({ world }) =>
  world
    .of(cars)
    .map(car => carRow(world, car))
    .filter(car => car.auctionTime)
    .map(car => ({
      title: `拍卖：${car.name}`,
      date: today(),
      row: {
        ...placeOf(world, car.storeId),
        id: car.id,
        vehicleName: car.name,
        auctionStatusName: car.gavelryAuctionStatusName,
        firstImage: car.firstImage,
        plate: car.plate,
        vin: car.vin,
        registrationDate: car.registrationDate,
        vehicleNumber: `HY${10000 + car.id}`,
        startingPrice: car.suggestedSellingPrice,
        sendTime: car.enterStockDate,
        sendUser: car.createUser,
      },
    })),
)

const paperStates = ['待办证', '办证中', '已完成']
/** Sold cars whose papers go to the buyer: within a week of the sale. */
const papers = (call: Call) =>
  call.world
    .of(cars)
    .filter(car => car.saleStatus === 2)
    .map((car, at) => {
      const { name, firstImage, plate, vin, registrationDate, storeId } = carRow(call.world, car)
      const status = 1 + (at % 3)
      const sendTime = (car.sellingDate ?? car.createTime).slice(0, 10)
      const site = `http://${call.headers.host ?? 'localhost'}/standin/picture/poster`
      return {
        ...placeOf(call.world, storeId),
        ...{ vehicleName: name, firstImage, plate, vin, registrationDate, sendTime, status },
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
  const found = filtered(papers(call), { ...call, params: { storeId, regionId, keywords } })
  const states = paperStates.map((name, at) => ({ status: at + 1, name }))
  return envelope({
    ...paged(
      found.filter(row => !status || row.status === Number(status)),
      call.params,
    ).fields,
    extraInfo: [
      { status: null, name: '全部', count: found.length },
      ...states.map(it => ({ ...it, count: found.filter(row => row.status === it.status).length })),
    ],
  })
})
