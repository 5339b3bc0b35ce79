import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { onEvent } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { useUserInfoStore } from '@/store'
import { runOnPage } from '../../../tests/runOnPage'
import AuctionHandle from './auctionHandle.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
const { sent } = vi.hoisted(() => ({ sent: vi.fn(async () => ({ data: null })) }))
vi.mock('@/common/api/module/auctionManage', () => ({
  gavelryAuctionOperate: sent,
  getAppAuctionDetails: async () => ({ data: { vehicleId: 2 } }),
  getAuctionRecord: async () => ({ data: [] }),
}))

const sees = 'common:reserve_price:view'

test.for([
  ['as it came', sees, '1', 0, '', '194000'],
  ['another price', sees, '1', 2, '190000', '190000'],
  ['again without a price', sees, '1', 2, '', undefined],
  ['not at all', sees, '1', 1, '', ''],
  ['as it came, its price fixed', '', '0', 2, '', '194000'],
  ['not at all, its price fixed', sees, '0', 1, '', ''],
  ['without the price that is hidden', '', '1', 0, '', undefined],
] as const)(
  'a car without a buyer goes on %s',
  async ([, perm, isReservePrice, taps, typed, reservePrice]) => {
    Object.assign(useUserInfoStore().userInfo, { roles: [], perms: [perm] })
    vi.useFakeTimers()
    const refreshed = vi.fn()
    const stop = onEvent('onRefreshAuctionDetail', refreshed)
    const { page } = runOnPage(() => {}, { id: '2', isReservePrice, reservePrice: '194000' })
    sent.mockClear()
    const screen = mount(AuctionHandle, {
      global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
    })
    const find = <Of extends HTMLElement>(what: string) => page.popupLayer.querySelector<Of>(what)!
    const tap = async (what: string) => {
      // Vue ignores an event of the very millisecond in which it drew the target.
      await vi.advanceTimersByTimeAsync(2)
      find(what).click()
      await vi.advanceTimersByTimeAsync(0)
    }
    for (let at = 0; at < taps; at++) await tap('[role=switch]')
    if (typed) {
      const field = find<HTMLInputElement>('#auction-reserve-price')
      field.value = typed
      field.dispatchEvent(new Event('input'))
    }
    await tap('.app-button')
    if (reservePrice === undefined) expect(sent).not.toHaveBeenCalled()
    else expect(sent).toHaveBeenCalledExactlyOnceWith({ id: '2', auctionStatus: 2, reservePrice })
    // Read at once, the entry would still tell the former state.
    expect(refreshed).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(501)
    expect(refreshed).toHaveBeenCalledTimes(sent.mock.calls.length)
    stop()
    screen.unmount()
    vi.useRealTimers()
  },
)
