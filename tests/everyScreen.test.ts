import { readFileSync } from 'node:fs'
import axe from 'axe-core'
import type { Page } from 'playwright-core'
import { test } from 'vitest'
import type { Failure } from '../standin/failures'
import { openPhone, useBrowser } from './phone'
import { screensByModule, type Screen } from './screens'

useBrowser()

/** How the server responds to all requests, from good responses to none at all. */
const responseKinds: { responses: string; failure?: Failure }[] = [
  { responses: 'good' },
  { responses: 'id-only', failure: { blank: true } },
  { responses: 'empty', failure: { nullData: true } },
  { responses: 'error', failure: { code: 'A0500', msg: '服务繁忙' } },
  { responses: 'HTML', failure: { status: 500, text: '<html>502 Bad Gateway</html>' } },
  { responses: 'unreadable', failure: { text: 'no JSON' } },
  { responses: 'missing' },
]
/** Begins with the largest modules, because a large one that begins last would delay the end of all tests. */
const modules = [...screensByModule]
  .sort(([, screens], [, otherScreens]) => otherScreens.length - screens.length)
  .map(([module]) => module)
const cases = modules.flatMap(module => responseKinds.map(kind => ({ module, ...kind })))

/** Runs code in the app, which can use the functions of `src/runtime` there. */
const runInApp = (page: Page, code: string) => page.evaluate(`(async () => { ${code} })()`)

/** Opens a screen over home, with the query and the messages that it normally gets from the screen before it. */
const openScreen = (page: Page, { route, query, channelMessages = {} }: Screen) =>
  runInApp(
    page,
    `const screen = await runtime.openScreen('/${route}', ${JSON.stringify(query ?? {})})
     for (const [name, value] of Object.entries(${JSON.stringify(channelMessages)})) screen.emit(name, value)`,
  )

/**
 * Returns the text that a user can read on a screen and its dialogs, without the title bar. Text fields are left out,
 * because an empty one shows its unit alone, which looks like a missing number. A screen that shows only images or
 * fields returns "[图]".
 */
const readScreenText = (page: Page, route: string) =>
  page.evaluate(route => {
    const screen = [...document.querySelectorAll<HTMLElement>(`[data-route="${route}"]`)].at(-1)
    if (!screen) return undefined
    const textFields = screen.querySelectorAll<HTMLElement>('.text-field')
    for (const field of textFields) field.style.display = 'none'
    const hasTitleBar = screen.querySelector(':scope > .title-bar') !== null
    const content = [...screen.children].slice(hasTitleBar ? 1 : 0)
    const text = content.map(element => (element as HTMLElement).innerText).join('\n')
    for (const field of textFields) field.style.display = ''
    const hasImageOrField = screen.querySelector('main :is(img, canvas, video, .text-field)') !== null
    return text.trim() || (hasImageOrField ? '[图]' : '')
  }, route)

/** Returns the accessibility problems of everything that the page shows. */
const findAccessibilityProblems = (page: Page) =>
  page.evaluate(async () => {
    const { violations } = await (window as unknown as { axe: typeof axe }).axe.run({ iframes: false })
    return violations.flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html}`))
  })

/** Screens that have a title and no content when they open. */
const emptyScreens = [
  'manageCommon/commonFilterList/commonFilterSet',
  'manageAuction/auctionOther/auctionService',
  'pages/marketTemplate/marketSpecialTopic',
]

const unit = '(万|万元|元|公里|万公里|天|次|%)'
/** Finds text that shows a missing value: "undefined", "[object Object]" or a unit without its number. */
const missingValuePattern = new RegExp(
  String.raw`\b(null|undefined|NaN)\b|\[object|(^|[\s：:|/])-?${unit}(?=$|\s)`,
  'm',
)

/** Whether a screen shows a record. A test can open it only with a sample that names the record. */
const showsRecord = (route: string) => /load: \w+ &&/.test(readFileSync(`src/${route}.vue`, 'utf8'))

test.concurrent.for(cases)(
  'every screen of $module opens, shows readable text and closes with $responses responses',
  { timeout: 1_800_000 },
  async ({ module, responses, failure }, { expect }) => {
    const hasGoodResponses = responses === 'good'
    const hasNoResponses = responses === 'missing'
    const { page, screen, postToStandIn, waitForResponses } = await openPhone('/pages/home/home', {
      gallery: true,
      reducedMotion: true,
    })
    const faults: string[] = []
    let route = 'pages/home/home'
    // On a slow machine, requests without a response reach their timeout during the test. This is no fault.
    const isFault = (text: string) =>
      !text.startsWith('Failed to load resource') && !(hasNoResponses && /AbortError|no answer/.test(text))
    page.on('pageerror', error => isFault(error.name) && faults.push(`${route}: ${error.message}`))
    page.on('console', message => {
      const text = message.text()
      if (['error', 'warning'].includes(message.type()) && isFault(text)) {
        faults.push(`${route}: ${text}`)
      }
    })
    const waitUntilLoaded = () => (hasNoResponses ? page.waitForTimeout(50) : waitForResponses())
    /** Waits until the check succeeds. Otherwise adds the fault to the list, so that the test goes on. */
    const checkOrReport = (fault: string, check: () => Promise<unknown>) =>
      expect
        .poll(async () => !!(await check()))
        .toBe(true)
        .catch(() => faults.push(`${route}: ${fault}`))
    async function checkAccessibility() {
      // Repeat the check, because text that is still fading in has too little contrast.
      await expect
        .poll(() => findAccessibilityProblems(page), { interval: 500 })
        .toEqual([])
        .catch(async () => {
          for (const problem of await findAccessibilityProblems(page)) faults.push(`${route}: ${problem}`)
        })
    }

    await screen('pages/home/home').getByText('每日关注').waitFor()
    await waitUntilLoaded()
    if (hasGoodResponses) {
      await page.evaluate(axe.source)
      await checkAccessibility()
    }
    if (failure) await postToStandIn('standin/failures', { '': failure })
    // Requests are stopped in the browser. If the server left them open, they would use up all connections.
    if (hasNoResponses) await page.route('**/standin/**', () => {})

    for (const sample of screensByModule.get(module)!) {
      route = sample.route
      if (!sample.query && !sample.channelMessages && showsRecord(route)) {
        faults.push(`${route}: shows a record: name one in tests/samples/${module}.ts`)
      }
      await openScreen(page, sample)
      await waitUntilLoaded()
      if (!emptyScreens.includes(route)) await checkOrReport('blank', () => readScreenText(page, route))
      const text = (await readScreenText(page, route)) ?? ''
      if (hasGoodResponses && text.includes('加载失败')) faults.push(`${route}: its sample names no record`)
      const missingValue = missingValuePattern.exec(text)
      if (missingValue) {
        const { index } = missingValue
        faults.push(`${route}: "${text.slice(Math.max(0, index - 20), index + 12)}"`)
      }
      if (!hasNoResponses) await checkOrReport('still loading', () => page.locator('.loading').isHidden())
      if (hasGoodResponses) await checkAccessibility()
      await runInApp(page, 'await runtime.closeModals(); await runtime.goBack()')
      if (!sample.isTab) await checkOrReport('does not close', async () => !(await screen(route).count()))
    }
    // Close the phone, because open phones slow down the other tests.
    await page.context().close()
    expect(faults).toEqual([])
  },
)
