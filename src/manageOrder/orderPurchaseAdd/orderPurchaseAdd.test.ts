import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { getPurchaseOrder, updatePurchaseOrder } from '@/common/api/module/orderManage'
import type { PurchaseOrderForm } from '@/common/api/types/orderManage'
import { emit } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../tests/runOnPage'
import OrderPurchaseAdd from './orderPurchaseAdd.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
vi.mock('vant/es/picker/style/index', () => ({}))
vi.mock('vant/es/date-picker/style/index', () => ({}))
vi.mock('vant/es/time-picker/style/index', () => ({}))
vi.mock('@/common/api/module/configManage', () => ({ getFileConfig: async () => ({ data: [] }) }))
vi.mock('@/common/api/module/orderManage', () => ({
  getPurchaseOrder: vi.fn(),
  updatePurchaseOrder: vi.fn(),
}))

const answers = (order: object) =>
  vi.mocked(getPurchaseOrder).mockResolvedValue({ code: 0, data: order as PurchaseOrderForm })

async function openForm(order: object) {
  answers(order)
  const { page } = runOnPage(() => {}, { id: '1' })
  const form = mount(OrderPurchaseAdd, {
    global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
  })
  await flushPromises()
  const price = form.findAll('input').find(it => it.element.value === '80000')!
  await price.setValue('90000')
  return { page, form, price }
}

test('an order loses what its edited car has lost, and keeps what was typed', async () => {
  const { form, price } = await openForm({
    id: 1,
    purchasePrice: 80000,
    brandName: '奥迪',
    modelName: 'A4L',
  })
  expect(form.text()).toContain('奥迪')

  answers({ id: 1, purchasePrice: 80000 })
  emit('onRefreshCarInfo')
  await flushPromises()
  expect(form.text()).not.toContain('奥迪')
  expect(price.element.value).toBe('90000')
})

const stored = {
  id: 1,
  purchasePrice: 80000,
  brandName: '奥迪',
  modelName: 'A4L',
  vin: 'LFV3A24K8P3000001',
  purchaseDate: '2025-01-01',
  storeId: 3,
  purchaseTypeSecond: '0201',
  vehicle: { id: 9, vin: 'LFV3A24K8P3000001' },
  customerInfo: { id: 5, phone: '13800000001', name: '王磊' },
}

test.for(['95000', '80000'])('%s, typed after a lost answer, is what the next save sends', async typed => {
  const { page, price } = await openForm(stored)
  const sent: unknown[] = []
  vi.mocked(updatePurchaseOrder).mockImplementation(async ({ purchasePrice }) => {
    sent.push(purchasePrice)
    answers({ ...stored, purchasePrice })
    if (sent.length === 1) throw new TypeError('Failed to fetch')
    return { code: '00000', data: null }
  })
  page.runHooks('titleButton', 0)
  await flushPromises()
  await price.setValue(typed)
  // Then the car was edited: what the order sent before is no change of the car.
  emit('onRefreshCarInfo')
  await flushPromises()
  page.runHooks('titleButton', 0)
  await flushPromises()
  expect(sent).toEqual(['90000', typed])
})

test('what was refused and put back takes over what the edited car says', async () => {
  const { page, price } = await openForm(stored)
  vi.mocked(updatePurchaseOrder).mockRejectedValue({ code: 'A0500', message: '价格有误' })
  page.runHooks('titleButton', 0)
  await flushPromises()
  await price.setValue('80000')

  answers({ ...stored, purchasePrice: 85000 })
  emit('onRefreshCarInfo')
  await flushPromises()
  expect(price.element.value).toBe('85000')
})
