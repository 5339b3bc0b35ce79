import { readdirSync } from 'node:fs'
import type { Page, Request } from 'playwright-core'
import { inject, test } from 'vitest'
import type { Failure } from '../standin/failures'
import { openPhone, useBrowser } from './phone'

useBrowser()

/** Every screen that is built; a new one is found by its file. */
const routes = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter(file => /^(pages|manage\w+)\/.*\.vue$/.test(file) && !file.includes('components/'))
  .map(file => file.replace('.vue', ''))
  .sort()

/** What a screen is opened with, where it needs more than its route. */
const queries: Record<string, string> = {
  'manageCar/carCaseHandle/carCaseHandleDetail': 'id=9',
  'manageCar/carDetail/carDetail': 'id=5',
  'manageCar/carList/carList': 'status=1',
  'manageCommon/commonCarParameter/commonCarParameter': 'modelid=106220&isPerm=1',
  'manageCommon/commonFilterList/commonFilterList': 'listId=1&typeCode=stock_manage',
  'manageCommon/commonSelectBrand/commonSelectSeries': 'brandId=1',
  'pages/webview/webview': 'url=http%3A%2F%2F127.0.0.1%3A1%2F',
  'pages/webview/webviewUrlNoNavigation': 'url=http%3A%2F%2F127.0.0.1%3A1%2F',
}
const signedOut = ['pages/login/login', 'pages/login/loginForm']

const answers: [name: string, failure?: Failure][] = [
  ['good'],
  ['empty', { nullData: true }],
  ['refused', { code: 'A0500', msg: '服务繁忙' }],
  ['broken', { status: 500, text: '<html>502 Bad Gateway</html>' }],
  ['garbled', { text: 'no JSON' }],
  ['silent'],
]

/**
 * Opens a screen over home, as a tap there would, and sends what some screens wait for. A text, since the test
 * runner rewrites imports in functions.
 */
const open = (page: Page, url: string) =>
  page.evaluate(`import('/src/runtime/index.ts').then(async ({ open }) => {
    const screen = await open(${JSON.stringify(url)})
    screen.emit('acceptDataStoreList', [])
  })`)

test.concurrent.for(answers)(
  'every screen opens, says something and closes with %s answers',
  { timeout: 120_000 },
  async ([name, failure], { expect }) => {
    const { page, screen, standIn } = await openPhone('', { gallery: true })
    const faults: string[] = []
    let route = 'pages/home/home'
    page.on('pageerror', error => faults.push(`${route}: ${error.message}`))
    page.on('console', message => {
      const text = message.text()
      if (['error', 'warning'].includes(message.type()) && !text.startsWith('Failed to load resource')) {
        faults.push(`${route}: ${text}`)
      }
    })
    const waiting = new Set<Request>()
    page.on('request', request => waiting.add(request))
    page.on('requestfinished', request => waiting.delete(request))
    page.on('requestfailed', request => waiting.delete(request))
    const settled = async () => {
      await page.waitForTimeout(100)
      if (name !== 'silent') await expect.poll(() => waiting.size, { timeout: 8000 }).toBe(0)
    }

    const holds = (fault: string, check: () => Promise<boolean>) =>
      expect
        .poll(check, { timeout: 2000 })
        .toBe(true)
        .catch(() => faults.push(`${route}: ${fault}`))

    await page.goto(new URL('/#/pages/home/home', inject('gallery')).href)
    await screen('pages/home/home').getByText('每日关注').waitFor()
    await settled()
    if (failure) await standIn('standin/failures', { '': failure })
    // The stand-in's own silence would hold all connections of the browser.
    if (name === 'silent') await page.route('**/standin/**', () => {})

    for (route of routes.filter(route => !signedOut.includes(route) && route !== 'pages/home/home')) {
      await open(page, `/${route}?${queries[route] ?? ''}`)
      await settled()
      await holds('blank', async () => !!(await screen(route).locator('.page-body').innerText()).trim())
      if (name !== 'silent') await holds('still loading', () => page.locator('.loading').isHidden())
      await page.goBack()
      await holds('does not close', () => screen(route).isHidden())
    }
    await page.locator('.loading').waitFor({ state: 'hidden', timeout: 12_000 })
    expect(faults).toEqual([])
  },
)
