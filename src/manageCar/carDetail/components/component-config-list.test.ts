/*
 * Tests the list of links on a car's detail screen: which rows open a screen, with which query,
 * and what the sheet with the car's data says. `mountList` wraps the mounted component in a few
 * helpers, so that the tests speak of row labels only. Timers are fake, and time moves on only
 * inside `tap`.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { CarDetail } from '@/common/api/types/carManage'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../../tests/runOnPage'
import ComponentConfigList from './component-config-list.vue'

// Replaces the style module of the popup with an empty one, as the tests need no styles.
vi.mock('vant/es/popup/style/index', () => ({}))
// Has to run before `mountList`, so that timers started while mounting are fake too and `tap` can
// advance them.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Shows the list for a car, and returns what the tests read and tap. */
function mountList(car: Partial<CarDetail>) {
  const { page, moves } = runOnPage(() => {})
  const wrapper = mount(ComponentConfigList, {
    props: { carInfo: { id: 5, name: '', ...car } },
    attachTo: page.popupLayer,
    global: { provide: { [pageKey as symbol]: page } },
  })
  // Matches the start of the text, because a row also contains its value after the label.
  const findRow = (label: string) => wrapper.findAll('.form-row').find(row => row.text().startsWith(label))!
  return {
    getLinkText: (label: string) => findRow(label).find('span').text(),
    async tap(label: string) {
      // Time is advanced before the tap for timers left from mounting, and afterwards for those
      // that the tap starts. Without the second wait, a test could read the result too early.
      await vi.advanceTimersByTimeAsync(2)
      await findRow(label).find('button').trigger('click')
      await vi.advanceTimersByTimeAsync(300)
    },
    getLastQuery: () => moves.open.mock.lastCall?.[1] as unknown,
    // The sheet is looked up in the popup layer of the page, not in the wrapper.
    getSheetText: () => page.popupLayer.querySelector('.app-sheet')!.textContent,
    // Reduces a URL to the bare screen name: "/a/b/carServicingRecord?id=5" would become
    // "carServicingRecord".
    getOpenedScreens: () =>
      moves.open.mock.calls.map(([url]) => String(url).split('/').at(-1)!.split('?')[0]),
  }
}

// Status and permission must fit together: status 0 needs the right to apply, status 1 the right
// to query. The crossed pairs open nothing.
test.each([
  [0, 'vehicle:apply_readiness', ['carServicingRecord']],
  [0, 'vehicle:query_readiness', []],
  [1, 'vehicle:query_readiness', ['carServicingRecord']],
  [1, 'vehicle:apply_readiness', []],
])('reconditioning in status %s with the permission %s opens %j', async (status, perm, openedScreens) => {
  const list = mountList({ reconditioningStatus: status, reconditioningStatusName: '整备', perms: [perm] })
  await list.tap('车辆整备')
  expect(list.getOpenedScreens()).toEqual(openedScreens)
})

test('links to missing data are shown, but open nothing', async () => {
  // The sale transfer exists, but the user may not query it, so the row falls back to the purchase
  // transfer, which hasn't been made.
  const list = mountList({ purchaseTransferStatus: 0, saleTransferStatus: 1, perms: [] })
  expect(list.getLinkText('过户记录')).toBe('采购过户未过户')
  await list.tap('过户记录')
  await list.tap('原车主信息')
  expect(list.getOpenedScreens()).toEqual([])
  await list.tap('车辆配置')
  expect(list.getOpenedScreens()).toEqual(['commonCarParameter'])
})

// `tabType` is 1 for the purchase and 2 for the sale. Only the case for the sale passes a
// permission.
test.each([
  [{ purchaseTransferStatus: 1 }, 1],
  [{ saleTransferStatus: 1, perms: ['vehicle:query_sale_transfer'] }, 2],
])('the link to a transfer opens the transfer of the same type: %o', async (car, transferType) => {
  const list = mountList(car)
  await list.tap('过户记录')
  expect(list.getLastQuery()).toEqual({ id: 5, tabType: transferType })
})

test.each([
  ['vehicle:edit', true],
  ['vehicle:share', false],
])('the permission %s allows a user to edit the car and its configuration: %s', async (perm, canEdit) => {
  // Without the right to edit, the configuration still opens, but with `isPerm: 0`.
  const list = mountList({ perms: [perm] })
  await list.tap('车辆配置')
  expect(list.getLastQuery()).toMatchObject({ isPerm: Number(canEdit) })
  await list.tap('车辆信息')
  expect(list.getSheetText()?.includes('编辑')).toBe(canEdit)
})

test('0 keys are shown, a mileage of 0 is not; a missing license plate can not be copied', async () => {
  const list = mountList({ keyCount: 0, drivenDistance: 0, plate: '未上牌' })
  await list.tap('车辆信息')
  // Between the plate and the next label the pattern allows only white space, so the text of a
  // copy button there would make it fail.
  expect(list.getSheetText()).toMatch(
    /车牌号码\s*未上牌\s*车牌所属地.*表显里程\s*-.*车辆钥匙\s*0把\s*排放标准\s*不限/,
  )
})
