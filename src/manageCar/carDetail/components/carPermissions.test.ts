/*
 * Checks which screen a button opens for a given permission and state of the car. Each case mounts
 * the component twice, once with the single permission and once with none, and reads the opened
 * screens from the recorded `open` calls of the page.
 */
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import type { CarDetail } from '@/common/api/types/carManage'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../../tests/runOnPage'
import CarCheckLinks from './CarCheckLinks.vue'
import CarListing from './CarListing.vue'

vi.mock('vant/es/popup/style/index', () => ({}))

/**
 * With these results the same button leads to a report instead of the form for a new check: "入库检测"
 * opens `carAssessDetection` here, but `commonCarDetection` for a car without them.
 */
const graded = { evaluateDetectResultCode: 'A', auctionDetectLeveCode: 'A', detectionReportUrl: '/report' }

test.each<[button: string, perm: string, openedScreen: string, Component, Partial<CarDetail>]>([
  ['入库检测', 'vehicle:evaluate_detect', 'commonCarDetection', CarCheckLinks, {}],
  ['入库检测', 'vehicle:query_evaluate_detect_report', 'carAssessDetection', CarCheckLinks, graded],
  ['竞拍检测', 'vehicle:query_auction_detect_report', 'webview', CarCheckLinks, graded],
  ['车辆认证', 'vehicle:authentication', 'carAuthenticationAdd', CarCheckLinks, { authenticationStatus: 0 }],
  [
    '车辆认证',
    'vehicle:query_authentication',
    'carAuthentication',
    CarCheckLinks,
    { authenticationStatus: 1 },
  ],
  ['微店', 'vehicle:put_on', 'carPutOnShelf', CarListing, { pricingStatus: 2 }],
  ['微店', 'vehicle:query_put_on_info', 'carPutOnShelfDetail', CarListing, { putOnStatus: 1 }],
])('"%s" needs the permission %s to open %s', async (name, perm, openedScreen, component, data) => {
  /** Taps the button as a user with these permissions. Returns the names of the opened screens. */
  async function tapWithPermissions(perms: string[]) {
    const { page, moves } = runOnPage(() => {})
    const wrapper = mount(component, {
      props: { car: { id: 5, name: '', ...data, perms } },
      global: {
        provide: { [pageKey as symbol]: page },
        mocks: { getStaticFilePath: (path: string) => path },
      },
    })
    // The button has to exist even without the permission. If it were hidden, `find` would return
    // `undefined` and the test would fail here.
    await wrapper
      .findAll('button')
      .find(button => button.text().includes(name))!
      .trigger('click')
    // Keeps the last part of the path, so moving a screen to another folder doesn't break the
    // cases.
    return moves.open.mock.calls.map(([url]) => String(url).split('/').at(-1))
  }
  expect(await tapWithPermissions([perm])).toEqual([openedScreen])
  // This call creates its own page, so the screen opened by the call before isn't counted.
  expect(await tapWithPermissions([])).toEqual([])
})
