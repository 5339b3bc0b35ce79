/*
 * Mounts the price panel for a car and compares the joined text of its paragraphs, so labels,
 * amounts and their order are checked together. Empty and `null` prices must leave no label
 * behind.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { CarDetail } from '@/common/api/types/carManage'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../../tests/runOnPage'
import CarPrices from './CarPrices.vue'

test.each([
  [{ fixedPrice: 0, startingPrice: 0 }, '一口价：0'],
  [{ fixedPrice: '9.8万', startingPrice: '9万' }, '起拍价：9万一口价：9.8万'],
  [{ fixedPrice: '', startingPrice: '' }, ''],
  [{ fixedPrice: null, startingPrice: null }, ''],
  [
    { reservePrice: '1万', managerLimitPrice: '2万', consultantLimitPrice: '3万', specialLoanPrice: '4万' },
    '保留价：1万经理限价：2万顾问限价：3万贷款特惠价：4万',
  ],
])(
  'each price has its own label, and a price of 0 is shown only for the fixed price: %o',
  (prices, expectedText) => {
    // The panel gets its page by injection, so an empty test page is created and provided under
    // `pageKey`.
    const { page } = runOnPage(() => {})
    const car = { id: 5, name: '', ...prices } as CarDetail
    const panel = mount(CarPrices, {
      props: { car },
      global: { provide: { [pageKey as symbol]: page } },
    })
    const texts = panel.findAll('p').map(price => price.text())
    expect(texts.join('')).toBe(expectedText)
  },
)
