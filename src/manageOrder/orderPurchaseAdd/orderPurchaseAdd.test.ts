import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { getPurchaseOrder } from '@/common/api/module/orderManage'
import type { PurchaseOrderForm } from '@/common/api/types/orderManage'
import { emit } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { withPage } from '../../../tests/withPage'
import OrderPurchaseAdd from './orderPurchaseAdd.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
vi.mock('vant/es/picker/style/index', () => ({}))
vi.mock('vant/es/date-picker/style/index', () => ({}))
vi.mock('vant/es/time-picker/style/index', () => ({}))
vi.mock('@/common/api/module/configManage', () => ({ getFileConfig: async () => ({ data: [] }) }))
vi.mock('@/common/api/module/orderManage', () => ({ getPurchaseOrder: vi.fn() }))

test('an order loses what its edited car has lost, and keeps what was typed', async () => {
  const answers = (order: object) =>
    vi.mocked(getPurchaseOrder).mockResolvedValue({ code: 0, data: order as PurchaseOrderForm })
  answers({ id: 1, purchasePrice: 80000, brandName: '奥迪', modelName: 'A4L' })
  const { page } = withPage(() => {}, { id: '1' })
  const form = mount(OrderPurchaseAdd, {
    global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
  })
  await flushPromises()
  expect(form.text()).toContain('奥迪')
  const price = form.findAll('input').find(it => it.element.value === '80000')!
  await price.setValue('90000')

  answers({ id: 1, purchasePrice: 80000 })
  emit('onRefreshCarInfo')
  await flushPromises()
  expect(form.text()).not.toContain('奥迪')
  expect(price.element.value).toBe('90000')
})
