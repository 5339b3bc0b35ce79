import dayjs from 'dayjs'
import { envelope, on, paged, type Call } from '../api'
import { filtered } from '../listQuery'
import { approvals, type Approval } from '../records/approvals'
import { cars } from '../records/cars'
import { carRow } from '../records/carViews'
import { nicknameOf, today } from '../records/log'
import { heldPerms, regions, stores } from '../records/organisation'
import { purchaseLeads, purchaseOrders, saleLeads, saleOrders, tickets } from '../records/trade'
import type { World } from '../world'
import { leadRow, purchaseKind, saleKind } from './clue'
import { todoKinds } from './home'
import { grossProfitOf, paymentState, totalOf } from './order'
import { ticketRow } from './workOrder'

/** Something to do, by the day on which it is due. */
interface Task {
  title: string
  date: string
  row: object
}
type Tasks = (call: Call) => Task[]

function placeOf(world: World, storeId: unknown) {
  const store = world.of(stores).find(it => it.id === Number(storeId))
  const region = world.of(regions).find(it => it.id === store?.regionId)
  return { storeId: store?.id, storeName: store?.name, regionId: region?.id, regionName: region?.name }
}
const inWan = (amount: unknown) => (amount ? Number(amount) / 10000 : undefined)
const dayOf = (time: unknown) => String(time ?? '').slice(0, 10)

// What each kind consists of

const leadTasks =
  (kind: typeof purchaseKind | typeof saleKind): Tasks =>
  ({ world }) =>
    // One of the two: what is read here, both have.
    world
      .of(kind.leads as typeof purchaseKind.leads)
      .filter(it => it.status === 1)
      .map(lead => {
        const row = leadRow(world, kind as typeof purchaseKind, lead)
        // A lead that nobody has followed up yet is due at once.
        const date = row.nextFollowupTime || today()
        return { title: `跟进${kind.title}：${row.customerName ?? ''}`, date, row }
      })

const ticketTasks: Tasks = call =>
  call.world
    .of(tickets)
    .filter(it => it.status === 1)
    .map(ticket => {
      const row = ticketRow(call.world, ticket)
      return { title: `跟进评估工单：${row.carName}`, date: row.nextFollowupTime || today(), row }
    })

/** Cars that dealers bid for tonight. */
const auctionTasks: Tasks = ({ world }) =>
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
    }))

const paperStates = ['待办证', '办证中', '已完成']
/** Sold cars whose papers go to the buyer: within a week of the sale. */
const papers = (call: Call) =>
  call.world
    .of(cars)
    .filter(car => car.saleStatus === 2)
    .map((car, at) => {
      const { name, firstImage, plate, vin, registrationDate, storeId } = carRow(call.world, car)
      const status = 1 + (at % 3)
      const sendTime = dayOf(car.sellingDate ?? car.createTime)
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
const paperTasks: Tasks = call =>
  papers(call)
    .filter(row => row.status < 3)
    .map(row => ({
      title: `办证：${row.vehicleName}`,
      date: dayjs(row.sendTime).add(7, 'day').format('YYYY-MM-DD'),
      row,
    }))

const approvalTitles: Record<string, string> = {
  '01': '采购审批',
  '03': '销售审批',
  '04': '采购退车审批',
  '05': '销售退车审批',
}
function approvalRow(call: Call, { id, type, businessId, applyTime, applyUserId }: Approval) {
  const { world } = call
  const order = type === '01' && world.of(purchaseOrders).find(it => it.id === businessId)
  const sold = world.of(saleOrders).find(it => it.id === businessId)
  const carId = order ? order.carId : type === '04' ? businessId : sold?.form.vehicleId
  const car = world.of(cars).find(it => it.id === Number(carId))
  const view = car && carRow(world, car)
  const form = order ? order.form : undefined
  const place = placeOf(world, form?.storeId ?? sold?.form.storeId ?? view?.storeId)
  return {
    ...place,
    ...{ id, type, status: 1, statusName: '待审批' },
    vin: view?.vin,
    approvalItem: {
      applyCode: `SP${id}`,
      firstImage: view?.firstImage,
      suggestedSellingType: view?.suggestedSellingType,
      vehicleName: view?.name ?? `${String(form?.brandName ?? '')}${String(form?.seriesName ?? '')}`,
      storeName: place.storeName,
      applyTime,
      applyUserName: nicknameOf(call, applyUserId),
    },
  }
}

/** Leads and work orders that somebody wants to give up. */
function defeatTasks(call: Call): Task[] {
  const { world } = call
  const leads = [
    ...world.of(purchaseLeads).map(lead => ({ lead, type: '06', title: '采购线索战败审批' })),
    ...world.of(saleLeads).map(lead => ({ lead, type: '08', title: '销售线索战败审批' })),
  ]
  const ofLeads = leads.flatMap(({ lead, type, title }) =>
    lead.defeats
      .filter(it => it.status === 1)
      .map(({ id, applyUser, applyTime }) => {
        const { name, phone, isImportance, headPortrait } = lead.form.customerInfo
        const place = placeOf(world, lead.form.storeId)
        const item = {
          ...{ customerName: name, customerPhone: phone, isImportant: isImportance, avatarUrl: headPortrait },
          ...{ customerLevel: lead.form.intentionLevel, storeName: place.storeName, applyTime },
          ...(type === '06'
            ? { code: lead.sn, applyUserName: applyUser }
            : { applyCode: lead.sn, applyUsername: applyUser }),
        }
        const row = {
          ...{ ...place, id, type, status: 1, statusName: '待审批', customerName: name },
          [type === '06' ? 'purchaseLeadDefeatItem' : 'saleLeadDefeatItem']: item,
        }
        return { title, date: dayOf(applyTime), row }
      }),
  )
  const ofTickets = world.of(tickets).flatMap(ticket =>
    ticket.defeats
      .filter(it => it.status === 1)
      .map(({ id, applyUser, applyTime }) => {
        const { drivenDistance, ...view } = ticketRow(call.world, ticket)
        const item = { ...view, code: ticket.sn, applyTime, applyUserName: applyUser }
        const row = {
          ...{ ...placeOf(world, ticket.form.storeId), id, type: '07', status: 1, statusName: '待审批' },
          ticketDefeatItem: { ...item, drivenDistance: inWan(drivenDistance) },
          carName: view.carName,
        }
        return { title: '评估工单战败审批', date: dayOf(applyTime), row }
      }),
  )
  return [...ofLeads, ...ofTickets]
}
const approvalTasks: Tasks = call => [
  ...call.world
    .of(approvals)
    .filter(it => it.status === 1)
    .map(approval => ({
      title: approvalTitles[approval.type] ?? '审批',
      date: dayOf(approval.applyTime),
      row: approvalRow(call, approval),
    })),
  ...defeatTasks(call),
]

/** Orders that are agreed to, and not yet paid in full. */
const moneyTasks =
  (isSale: boolean): Tasks =>
  call => {
    const { world, userId } = call
    const orders = isSale ? world.of(saleOrders) : world.of(purchaseOrders)
    return orders
      .filter(order => order.approval === 2 && !order.isCancelled && !order.isReturned)
      .flatMap(order => {
        const { paid, paymentStatus, paymentStatusName } = paymentState(
          order,
          isSale ? ['未收款', '部分收款', '已收款'] : ['未付款', '部分付款', '已付款'],
        )
        if (paymentStatus === 2) return []
        const sale = world.of(saleOrders).find(it => it === order)
        const car = world
          .of(cars)
          .find(it => it.id === Number(sale ? sale.form.vehicleId : 'carId' in order && order.carId))
        const view = car && carRow(world, car)
        const total = sale ? totalOf(sale) : Number('purchasePrice' in order.form && order.form.purchasePrice)
        const perm = isSale ? 'finance:collection:process' : 'finance:payment:process'
        const row = {
          ...placeOf(world, order.form.storeId),
          ...{ id: order.id, code: order.code, statusName: paymentStatusName },
          ...{ createTime: order.createTime, createUser: order.creator },
          ...{ vehicleName: view?.name, firstImage: view?.firstImage, vin: view?.vin, plate: view?.plate },
          ...{ registrationDate: view?.registrationDate, drivenDistance: view?.drivenDistance },
          totalAmount: total / 10000,
          paidAmount: paid / 10000,
          receivedAmount: paid / 10000,
          grossProfit: sale && car && grossProfitOf(world, sale).totalGrossProfit,
          perms: heldPerms(world, userId, [perm]),
        }
        const date = dayjs(order.createTime).add(7, 'day').format('YYYY-MM-DD')
        return [{ title: `${isSale ? '收款' : '付款'}：${order.code}`, date, row }]
      })
  }

// The lists

/** Those of the stores and words that the query names, the most urgent first. */
function open(call: Call, tasks: Tasks): Task[] {
  const { storeId, regionId, keywords } = call.params
  const all = tasks(call)
  const rows = new Set<object>(
    filtered(
      all.map(it => it.row),
      { ...call, params: { storeId, regionId, keywords } },
    ),
  )
  return all.filter(it => rows.has(it.row)).toSorted((a, b) => a.date.localeCompare(b.date))
}

const lists: [path: string, tasks: Tasks, totalInside?: boolean][] = [
  ['erp-manage-opportunity/v2/purchaseLeads', leadTasks(purchaseKind)],
  ['erp-manage-opportunity/v2/saleLeads', leadTasks(saleKind)],
  ['erp-manage-ticket/v2/tickets', ticketTasks],
  ['erp-manage-auction/v2/GavelryAuction', auctionTasks],
  ['erp-manage-auction/v2/Accreditation', paperTasks],
  ['erp-manage-approval/v2/approvalBusinesses', approvalTasks, true],
  ['erp-manage-finance/v1/purchaseFinances', moneyTasks(false), true],
  ['erp-manage-finance/v1/saleFinances', moneyTasks(true), true],
]
for (const [at, [path, tasks, totalInside]] of lists.entries()) {
  todoKinds[at + 1]!.open = call => open(call, tasks)
  on.post(`${path}/taskPageList`, call => {
    const all = open(call, tasks)
    const due = all.filter(it => it.date === today())
    const overdue = all.filter(it => it.date < today())
    const shown = [all, due, overdue][Number(call.params.status)] ?? all
    const { data: list, total } = paged(
      shown.map(it => it.row),
      call.params,
    ).fields
    const data = { list, todayCount: due.length, overdueCount: overdue.length }
    return envelope(totalInside ? { data: { ...data, total } } : { data, total })
  })
}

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

/** How much each member of staff has to follow up. */
on.get('erp-manage-bi/v1/followUpLeads/statistics', call => {
  const kinds = [leadTasks(purchaseKind), leadTasks(saleKind)]
  const [purchases = [], sales = []] = kinds.map(tasks => open(call, tasks))
  const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD')
  const shown = (Number(call.params.type) === 2 ? sales : purchases).map(({ row }) => {
    const { followerName, nextFollowupTime } = row as ReturnType<typeof leadRow>
    return { name: followerName || '待派发', next: nextFollowupTime }
  })
  const isLate = ({ row }: Task) => ((row as ReturnType<typeof leadRow>).overdueDays ?? 0) > 0
  return {
    purchaseLeadOverdueCount: purchases.filter(isLate).length,
    saleLeadOverdueCount: sales.filter(isLate).length,
    list: [...new Set(shown.map(it => it.name))].map(consultantName => {
      const days = shown.filter(it => it.name === consultantName).map(it => it.next || '')
      return {
        consultantName,
        assignedPendingCount: days.filter(day => !day).length,
        todayFollowUpCount: days.filter(day => day === today()).length,
        tomorrowFollowUpCount: days.filter(day => day === tomorrow).length,
        overdueNotFollowedCount: days.filter(day => day && day < today()).length,
      }
    }),
  }
})
