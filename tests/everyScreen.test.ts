import { readFileSync } from 'node:fs'
import axe from 'axe-core'
import type { Page } from 'playwright-core'
import { test } from 'vitest'
import type { Failure } from '../standin/failures'
import { openPhone, useBrowser } from './phone'
import { packages, type Screen } from './screens'

useBrowser()

const answers: [name: string, failure?: Failure][] = [
  ['good'],
  ['blank', { blank: true }],
  ['empty', { nullData: true }],
  ['refused', { code: 'A0500', msg: '服务繁忙' }],
  ['broken', { status: 500, text: '<html>502 Bad Gateway</html>' }],
  ['garbled', { text: 'no JSON' }],
  ['silent'],
]
/** The largest packages first: the last to end would hold up all. */
const folders = [...packages].sort(([, some], [, others]) => others.length - some.length)
const cases = folders.flatMap(([folder]) => answers.map(([name, failure]) => ({ folder, name, failure })))

/** Calls the runtime of the app that is shown. */
const runtime = (page: Page, code: string) => page.evaluate(`(async () => { ${code} })()`)

/** Opens a screen over home, as a tap there would, with what its opener hands over. */
const open = (page: Page, { route, query, channelMessages = {} }: Screen) =>
  runtime(
    page,
    `const screen = await runtime.openScreen('/${route}', ${JSON.stringify(query ?? {})})
     for (const [name, value] of Object.entries(${JSON.stringify(channelMessages)})) screen.emit(name, value)`,
  )

/** What a user reads on a screen, its dialogs included; the units beside empty fields belong to them. */
const textOf = (page: Page, route: string) =>
  page.evaluate(route => {
    const screen = [...document.querySelectorAll<HTMLElement>(`[data-route="${route}"]`)].at(-1)
    if (!screen) return undefined
    const fields = screen.querySelectorAll<HTMLElement>('.text-field')
    for (const field of fields) field.style.display = 'none'
    const text = [...screen.children].slice(screen.querySelector(':scope > .title-bar') ? 1 : 0)
    const read = text.map(part => (part as HTMLElement).innerText).join('\n')
    for (const field of fields) field.style.display = ''
    const drawn = screen.querySelector('main :is(img, canvas, video, .text-field)') ? '[图]' : ''
    return read.trim() || drawn
  }, route)

/** What keeps somebody from seeing, hearing or reaching a part of what is shown. */
const barriers = (page: Page) =>
  page.evaluate(async () => {
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run({ iframes: false })
    return violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`))
  })

/** They have a title and nothing else. */
const empty = [
  'manageCommon/commonFilterList/commonFilterSet',
  'manageAuction/auctionOther/auctionService',
  'pages/marketTemplate/marketSpecialTopic',
]

const unit = '(万|万元|元|公里|万公里|天|次|%)'
const unfit = new RegExp(String.raw`\b(null|undefined|NaN)\b|\[object|(^|[\s：:|/])-?${unit}(?=$|\s)`, 'm')

test.concurrent.for(cases)(
  'every screen of $folder opens, says something fit to read and closes with $name answers',
  { timeout: 1_800_000 },
  async ({ folder, name, failure }, { expect }) => {
    const { page, screen, postToStandIn, waitForResponses } = await openPhone('/pages/home/home', {
      gallery: true,
      reducedMotion: true,
    })
    const faults: string[] = []
    let route = 'pages/home/home'
    // Without answers a request ends by its own limit when the machine is slow.
    const isFault = (text: string) =>
      !text.startsWith('Failed to load resource') && !(name === 'silent' && /AbortError|no answer/.test(text))
    page.on('pageerror', error => isFault(error.name) && faults.push(`${route}: ${error.message}`))
    page.on('console', message => {
      const text = message.text()
      if (['error', 'warning'].includes(message.type()) && isFault(text)) {
        faults.push(`${route}: ${text}`)
      }
    })
    const settled = () => (name === 'silent' ? page.waitForTimeout(50) : waitForResponses())
    const holds = (fault: string, check: () => Promise<unknown>) =>
      expect
        .poll(async () => !!(await check()), { timeout: 15_000 })
        .toBe(true)
        .catch(() => faults.push(`${route}: ${fault}`))
    async function checkForAll() {
      if (!(await barriers(page)).length) return
      // What still fades in is pale.
      await page.waitForTimeout(500)
      for (const barrier of await barriers(page)) faults.push(`${route}: ${barrier}`)
    }

    await screen('pages/home/home').getByText('每日关注').waitFor()
    await settled()
    if (name === 'good') {
      await page.evaluate(axe.source)
      await checkForAll()
    }
    if (failure) await postToStandIn('standin/failures', { '': failure })
    // The stand-in's own silence would hold all connections of the browser.
    if (name === 'silent') await page.route('**/standin/**', () => {})

    for (const sample of packages.get(folder)!) {
      route = sample.route
      if (
        !sample.query &&
        !sample.channelMessages &&
        /load: \w+ &&/.test(readFileSync(`src/${route}.vue`, 'utf8'))
      ) {
        faults.push(`${route}: shows a record: name one in tests/samples/${folder}.ts`)
      }
      await open(page, sample)
      await settled()
      if (!empty.includes(route)) await holds('blank', () => textOf(page, route))
      const text = (await textOf(page, route)) ?? ''
      if (name === 'good' && text.includes('加载失败')) faults.push(`${route}: its sample names no record`)
      const read = unfit.exec(text)
      if (read) faults.push(`${route}: "${read.input.slice(Math.max(0, read.index - 20), read.index + 12)}"`)
      if (name !== 'silent') await holds('still loading', () => page.locator('.loading').isHidden())
      if (name === 'good') await checkForAll()
      await runtime(page, 'await runtime.closeModals(); await runtime.goBack()')
      if (!sample.isTab) await holds('does not close', async () => !(await screen(route).count()))
    }
    // Phones that stay switched on slow down those that come after them.
    await page.context().close()
    expect(faults).toEqual([])
  },
)
