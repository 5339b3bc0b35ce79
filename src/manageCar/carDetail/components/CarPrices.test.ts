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
])('a price of 0 is shown only for the fixed price: %o', (prices, expectedText) => {
  const { page } = runOnPage(() => {})
  const car = { id: 5, name: '', ...prices } as CarDetail
  const panel = mount(CarPrices, {
    props: { car },
    global: { provide: { [pageKey as symbol]: page } },
  })
  const texts = panel.findAll('p').map(price => price.text())
  expect(texts.join('')).toBe(expectedText)
})
