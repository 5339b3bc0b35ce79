/*
 * Mounts the screen with a faked API and a fake clock, and checks which reserve price it saves for
 * an unsold car. Permission, query and taps on the switch vary by case. Each case then confirms,
 * compares the request, and moves the clock on to see whether the refresh event follows.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { onEvent } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { useUserInfoStore } from '@/store'
import { runOnPage } from '../../../tests/runOnPage'
import AuctionHandle from './auctionHandle.vue'

vi.mock('vant/es/popup/style/index', () => ({}))
/**
 * Vitest moves vi.mock above the imports, so the function that its factory uses must be hoisted as
 * well.
 */
const { saveResult } = vi.hoisted(() => ({ saveResult: vi.fn(async () => ({ data: null })) }))
vi.mock('@/common/api/module/auctionManage', () => ({
  gavelryAuctionOperate: saveResult,
  getAppAuctionDetails: async () => ({ data: { vehicleId: 2 } }),
  getAuctionRecord: async () => ({ data: [] }),
}))

const pricePerm = 'common:reserve_price:view'

// After the name come the permission, isReservePrice, the taps on the switch, the typed price and
// the expected price. Two taps turn the switch off and on again. An expected undefined means no
// request at all, while a text must arrive as reservePrice.
test.for([
  ['sends the current price if the user changes nothing', pricePerm, '1', 0, '', '194000'],
  ['sends the price that the user enters', pricePerm, '1', 2, '190000', '190000'],
  ['sends nothing if the user turns it off and on and enters no price', pricePerm, '1', 2, '', undefined],
  ['sends no price if the user turns it off', pricePerm, '1', 1, '', ''],
  ['sends the current price if the user may not change it', '', '0', 2, '', '194000'],
  ['sends no price if the user turns it off and may not change the price', pricePerm, '0', 1, '', ''],
  ['sends nothing if the price is hidden and the user enters none', '', '1', 0, '', undefined],
] as const)(
  'fixed price for an unsold car: %s',
  async ([, perm, isReservePrice, switchTaps, enteredPrice, sentPrice]) => {
    Object.assign(useUserInfoStore().userInfo, { roles: [], perms: [perm] })
    vi.useFakeTimers()
    const onRefresh = vi.fn()
    const stopListening = onEvent('onRefreshAuctionDetail', onRefresh)
    const { page } = runOnPage(() => {}, { id: '2', isReservePrice, reservePrice: '194000' })
    // The cases share this mock, so calls of an earlier case would be counted here.
    saveResult.mockClear()
    const screen = mount(AuctionHandle, {
      global: { provide: { [pageKey as symbol]: page }, mocks: { getStaticFilePath: String } },
    })
    // The form is looked up in the popup layer of the page, not in the mounted wrapper.
    const find = <Element extends HTMLElement>(selector: string) =>
      page.popupLayer.querySelector<Element>(selector)!
    const tap = async (selector: string) => {
      // Vue ignores events that happen in the same millisecond in which it rendered their target.
      await vi.advanceTimersByTimeAsync(2)
      find(selector).click()
      // Advancing by 0 lets pending promises and rendering finish before the next step.
      await vi.advanceTimersByTimeAsync(0)
    }
    for (let count = 0; count < switchTaps; count++) await tap('[role=switch]')
    if (enteredPrice) {
      const field = find<HTMLInputElement>('#auction-reserve-price')
      field.value = enteredPrice
      field.dispatchEvent(new Event('input'))
    }
    await tap('.app-button')
    if (sentPrice === undefined) expect(saveResult).not.toHaveBeenCalled()
    else
      expect(saveResult).toHaveBeenCalledExactlyOnceWith({
        id: '2',
        auctionStatus: 2,
        reservePrice: sentPrice,
      })
    // The event is emitted half a second later, because the server returns the previous status until then.
    expect(onRefresh).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(501)
    // One save must give one event, and a case without a save must give none.
    expect(onRefresh).toHaveBeenCalledTimes(saveResult.mock.calls.length)
    stopListening()
    screen.unmount()
    vi.useRealTimers()
  },
)
