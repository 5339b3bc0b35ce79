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

/** Sets the order that the server returns from now on. */
const setServerOrder = (order: object) =>
  vi.mocked(getPurchaseOrder).mockResolvedValue({ code: 0, data: order as PurchaseOrderForm })

async function openForm(order: object) {
  setServerOrder(order)
  const { page } = runOnPage(() => {}, { id: '1' })
  const form = mount(OrderPurchaseAdd, {
    global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
  })
  await flushPromises()
  const price = form.findAll('input').find(input => input.element.value === '80000')!
  await price.setValue('90000')
  return { page, form, price }
}

test('after the car was edited, the order clears fields that are now empty, and keeps the entered price', async () => {
  const { form, price } = await openForm({
    id: 1,
    purchasePrice: 80000,
    brandName: '奥迪',
    modelName: 'A4L',
  })
  expect(form.text()).toContain('奥迪')

  setServerOrder({ id: 1, purchasePrice: 80000 })
  emit('onRefreshCarInfo')
  await flushPromises()
  expect(form.text()).not.toContain('奥迪')
  expect(price.element.value).toBe('90000')
})

const savedOrder = {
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
  materialImgList: [{ id: 4, code: 'id_card_front', typeCode: 'material', url: 'https://a.cn/1.jpg' }],
}

test.for(['95000', '80000'])(
  'the price %s, entered after a lost response, is sent by the next save',
  async enteredPrice => {
    const { page, price } = await openForm(savedOrder)
    const sent: unknown[] = []
    vi.mocked(updatePurchaseOrder).mockImplementation(async ({ purchasePrice }) => {
      sent.push(purchasePrice)
      setServerOrder({ ...savedOrder, purchasePrice })
      if (sent.length === 1) throw new TypeError('Failed to fetch')
      return { code: '00000', data: null }
    })
    page.runHooks('titleButton', 0)
    await flushPromises()
    await price.setValue(enteredPrice)
    // The car is edited, and the order reloads. The price that the lost save has stored must not replace the entered
    // one.
    emit('onRefreshCarInfo')
    await flushPromises()
    page.runHooks('titleButton', 0)
    await flushPromises()
    expect(sent).toEqual(['90000', enteredPrice])
    const expectedOrder = { ...savedOrder, purchasePrice: enteredPrice }
    expect(updatePurchaseOrder).toHaveBeenLastCalledWith(expect.objectContaining(expectedOrder))
  },
)

test('a price that was rejected and then reset by the user follows later changes on the server', async () => {
  const { page, price } = await openForm(savedOrder)
  vi.mocked(updatePurchaseOrder).mockRejectedValue({ code: 'A0500', message: '价格有误' })
  page.runHooks('titleButton', 0)
  await flushPromises()
  await price.setValue('80000')

  setServerOrder({ ...savedOrder, purchasePrice: 85000 })
  emit('onRefreshCarInfo')
  await flushPromises()
  expect(price.element.value).toBe('85000')
})
