import { beforeEach, expect, test } from 'vitest'
import type { ApiCall } from '../api'
import { World } from '../world'
import {
  approvals,
  findApprovals,
  submitApproval,
  canDecide,
  decideApproval,
  getPendingApprovals,
} from './approvals'
import { cars } from './cars'
import { saleLeads } from './leads'
import { getPurchaseOrder, purchaseOrders, getSaleOrder } from './orders'
import { staff } from './institution'

let world: World
beforeEach(() => void (world = new World()))
const by = (username: string): ApiCall => {
  const { id: userId } = world.get(staff).find(it => it.username === username)!
  return { world, userId, params: {}, headers: {}, files: [] }
}

/** An order of 周婷's store. */
function order(purchasePrice: number) {
  const own = world.get(purchaseOrders).find(it => it.approval === 0)!
  Object.assign(own.form, { storeId: 101, purchasePrice })
  return own
}

test('a cheap order takes one decision, a dear one two, and the order follows', () => {
  const cheap = order(80_000)
  const refused = submitApproval(by('sales'), '01', cheap.id, '')
  expect(cheap.approval).toBe(1)
  expect(['sales', 'donghaoran', 'xuwenbo'].filter(user => canDecide(by(user), refused))).toEqual([])
  decideApproval(by('shenguoqiang'), refused, false, '价格偏高')
  expect([cheap.approval, refused.steps[0]!.remark]).toEqual([3, '价格偏高'])
  expect(() => decideApproval(by('admin'), refused, true)).toThrow('该审批已处理')

  cheap.form.purchasePrice = 250_000
  const dear = submitApproval(by('sales'), '01', cheap.id, '')
  decideApproval(by('shenguoqiang'), dear, true)
  expect([dear.status, cheap.approval]).toEqual([1, 1])
  expect(() => decideApproval(by('shenguoqiang'), dear, true)).toThrow('您没有该审批的操作权限')
  expect(getPendingApprovals(by('xuwenbo'))).toContain(dear)
  decideApproval(by('xuwenbo'), dear, true)
  expect([dear.status, getPurchaseOrder({ world }, cheap.id).approval]).toEqual([2, 2])
})

test('what an administrator asks for is granted at once: a returned car is no sale any more', () => {
  const sale = getSaleOrder({ world }, 3)
  const car = world.get(cars).find(it => it.id === Number(sale.form.vehicleId))!
  expect(submitApproval(by('admin'), '05', sale.id, '里程不符').status).toBe(2)
  expect(sale.isReturned).toBe(true)
  expect(car).toMatchObject({ stockStatus: 1, saleStatus: 1, soldFor: undefined })
})

test('the first start has applications of all kinds, also for a second approver', () => {
  const pending = world.get(approvals).filter(it => it.status === 1)
  expect([...new Set(pending.map(it => it.type))].sort()).toEqual([
    '01',
    '02',
    '03',
    '04',
    '05',
    '06',
    '07',
    '08',
  ])
  expect(pending.some(it => it.steps.length === 2 && it.steps[0]!.status === 2)).toBe(true)
  const lead = world.get(saleLeads).find(it => it.status === 2)!
  decideApproval(by('admin'), findApprovals(world, '08', lead.id)[0]!, false)
  expect(lead.status).toBe(1)
})
