/*
 * Takes approvals through their life in a new world for each test: request, decisions, and the
 * effect on the order, car or lead. `callAs` determines who acts, and thereby which steps an
 * approval gets and who may decide them. The tests change records in place and then check the same
 * objects.
 */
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
const callAs = (username: string): ApiCall => {
  const { id: userId } = world.get(staff).find(it => it.username === username)!
  return { world, userId, params: {}, headers: {}, files: [] }
}

/** Returns an order of the store in which 周婷 works, with this price. */
function getOrder(purchasePrice: number) {
  // The order must not have an approval yet. The price is set before the request, because the
  // steps are created from it at that moment.
  const order = world.get(purchaseOrders).find(it => it.approval === 0)!
  Object.assign(order.form, { storeId: 101, purchasePrice })
  return order
}

test('a cheap order needs one decision and an expensive one two, and the order gets the status of the approval', () => {
  const purchaseOrder = getOrder(80_000)
  const rejectedApproval = submitApproval(callAs('sales'), '01', purchaseOrder.id, '')
  expect(purchaseOrder.approval).toBe(1)
  // The last of these users decides the second step of the expensive order below, but can't
  // replace the manager of the first step.
  expect(
    ['sales', 'donghaoran', 'xuwenbo'].filter(user => canDecide(callAs(user), rejectedApproval)),
  ).toEqual([])
  decideApproval(callAs('shenguoqiang'), rejectedApproval, false, '价格偏高')
  expect([purchaseOrder.approval, rejectedApproval.steps[0]!.remark]).toEqual([3, '价格偏高'])
  // The rejection has ended the approval. This is checked before the permission, so even an
  // administrator gets this error.
  expect(() => decideApproval(callAs('admin'), rejectedApproval, true)).toThrow('该审批已处理')

  // A new request is possible because the previous one is no longer pending. 250,000 reaches the
  // limit of 200,000 for a second decision.
  purchaseOrder.form.purchasePrice = 250_000
  const twoStepApproval = submitApproval(callAs('sales'), '01', purchaseOrder.id, '')
  decideApproval(callAs('shenguoqiang'), twoStepApproval, true)
  // The first of two decisions changes only its step. Approval and order stay pending.
  expect([twoStepApproval.status, purchaseOrder.approval]).toEqual([1, 1])
  expect(() => decideApproval(callAs('shenguoqiang'), twoStepApproval, true)).toThrow(
    '您没有该审批的操作权限',
  )
  expect(getPendingApprovals(callAs('xuwenbo'))).toContain(twoStepApproval)
  decideApproval(callAs('xuwenbo'), twoStepApproval, true)
  expect([twoStepApproval.status, getPurchaseOrder({ world }, purchaseOrder.id).approval]).toEqual([2, 2])
})

test('a request of an administrator is approved immediately, and a returned car is in stock and unsold again', () => {
  const sale = getSaleOrder({ world }, 3)
  const car = world.get(cars).find(it => it.id === Number(sale.form.vehicleId))!
  // An administrator's request has a single step, which is decided within the same call.
  expect(submitApproval(callAs('admin'), '05', sale.id, '里程不符').status).toBe(2)
  expect(sale.isReturned).toBe(true)
  expect(car).toMatchObject({ stockStatus: 1, saleStatus: 1, soldFor: undefined })
})

test('a new world has pending approvals of all types, one of them at its second step', () => {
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
  // Sample decisions leave out the last step of a pending approval, so the first of two is already
  // approved.
  expect(pending.some(it => it.steps.length === 2 && it.steps[0]!.status === 2)).toBe(true)
  const lead = world.get(saleLeads).find(it => it.status === 2)!
  decideApproval(callAs('admin'), findApprovals(world, '08', lead.id)[0]!, false)
  // The rejection opens the lead again.
  expect(lead.status).toBe(1)
})
