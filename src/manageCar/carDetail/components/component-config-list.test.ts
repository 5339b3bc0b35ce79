import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { CarDetail } from '@/common/api/types/carManage'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../../tests/runOnPage'
import ComponentConfigList from './component-config-list.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function show(car: Partial<CarDetail>) {
  const { page, moves } = runOnPage(() => {})
  const shown = mount(ComponentConfigList, {
    props: { carInfo: { id: 5, name: '', ...car } },
    attachTo: page.popupLayer,
    global: { provide: { [pageKey as symbol]: page } },
  })
  const row = (name: string) => shown.findAll('.form-row').find(it => it.text().startsWith(name))!
  return {
    row: (name: string) => row(name).find('span').text(),
    async tap(name: string) {
      await vi.advanceTimersByTimeAsync(2)
      await row(name).find('button').trigger('click')
      await vi.advanceTimersByTimeAsync(300)
    },
    sheet: () => page.popupLayer.querySelector('.app-sheet')!.textContent,
    opened: () => moves.open.mock.calls.map(([url]) => String(url).split('/').at(-1)!.split('?')[0]),
  }
}

test.each([
  [0, 'vehicle:apply_readiness', ['carServicingRecord']],
  [0, 'vehicle:query_readiness', []],
  [1, 'vehicle:query_readiness', ['carServicingRecord']],
  [1, 'vehicle:apply_readiness', []],
])('servicing in state %s opens with the right to what it offers: %s', async (status, perm, opened) => {
  const list = show({ reconditioningStatus: status, reconditioningStatusName: '整备', perms: [perm] })
  await list.tap('车辆整备')
  expect(list.opened()).toEqual(opened)
})

test('what the car does not have can be seen, and opens nothing', async () => {
  const list = show({ purchaseTransferStatus: 0, saleTransferStatus: 1, perms: [] })
  expect(list.row('过户记录')).toBe('采购过户未过户')
  await list.tap('过户记录')
  await list.tap('原车主信息')
  expect(list.opened()).toEqual([])
  await list.tap('车辆配置')
  expect(list.opened()).toEqual(['commonCarParameter'])
})

test('0 keys are a fact, 0 km are none; a car without a plate has none to copy', async () => {
  const list = show({ keyCount: 0, drivenDistance: 0, plate: '未上牌' })
  await list.tap('车辆信息')
  expect(list.sheet()).toMatch(
    /车牌号码\s*未上牌\s*车牌所属地.*表显里程\s*-.*车辆钥匙\s*0把\s*排放标准\s*不限/,
  )
})
