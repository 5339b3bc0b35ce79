// Measures how fast the app starts, opens screens, scrolls and goes back. Uses headless Chromium in the size of a phone,
// with the processor slowed down six times, and the data of the stand-in back end. Times vary between machines and
// runs, so compare the ratio to an empty Vue page, which is measured in the same run. The command fails only if a file
// is larger than its limit or the app requests something from another server.
import { readFileSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { build, preview } from 'vite'
import { findChromium } from './chromium.mjs'

const repetitions = 5
const cpuSlowdown = 6
/** How many screens are opened on top of each other to measure the memory. */
const stackedScreens = 20
const scrolledCars = 200
const carsOfLargeGroup = 500

process.env.STANDIN = '1'
const outDir = await mkdtemp(join(tmpdir(), 'bench-'))
const buildStart = performance.now()
await build({ build: { outDir }, logLevel: 'error' })
const buildMs = performance.now() - buildStart

const app = await preview({ build: { outDir }, preview: { port: 0, host: '127.0.0.1' }, logLevel: 'error' })
const emptyPageServer = await serveEmptyVuePage()
const appUrl = app.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath: findChromium() })

/** The first screens of the app: who is signed in, and which element shows that the screen is ready. */
const signIn = { user: '', readySelector: '.login-main' }
const home = { user: 'admin', readySelector: '.home-grid button' }
const tableRows = [['', 'measured', 'limit', '']]
/** URLs of other servers that the app has requested in any of the measurements. */
const foreignUrls = new Set()
let hasFailed = false

try {
  await measureSizes('sign-in', signIn)
  await measureSizes('home', home)
  await measureStarts()
  await measureFirstTap()
  await measureNavigation()
  await measureScrolling()
  await measureLargeGroup()
  await measureMemory()
  addResult('URLs of other servers', foreignUrls.size, '', 0)
  addResult('build', buildMs / 1000, 's', 4)
  const columnWidths = [44, 12, 14]
  for (const row of tableRows)
    console.log(row.map((text, index) => text.padEnd(columnWidths[index])).join(''))
  if (foreignUrls.size) console.log([...foreignUrls].join('\n'))
} finally {
  await browser.close()
  emptyPageServer.close()
  await app.close()
  await rm(outDir, { recursive: true })
}
process.exit(hasFailed ? 1 : 0)

/**
 * Adds a row to the table of results, and marks a value above its limit. A row without a name belongs to the name
 * above it. Only sizes and counts above their limit make the command fail, because times and the used memory vary
 * between machines and runs.
 */
function addResult(name, value, unit, limit, note = '') {
  const format = number => `${Number(number.toFixed(number < 10 ? 1 : 0))} ${unit}`
  const isOverLimit = value > limit
  const formattedLimit = limit === undefined ? '' : format(limit)
  tableRows.push([name, format(value), formattedLimit, isOverLimit ? `OVER ${note}` : note])
  const isSizeOrCount = unit === 'KB' || unit === ''
  if (isOverLimit && isSizeOrCount) hasFailed = true
}

/**
 * Opens a browser in the size of a phone, without stored data. `user` is signed in. With `isLargeGroup` the dealer group
 * is fifty times as large as usual.
 */
async function openPhone(user, slowdown = cpuSlowdown, { isLargeGroup = false } = {}) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 2,
  })
  if (isLargeGroup) {
    await context.addCookies([{ name: 'world', value: 'large', url: appUrl }])
    await context.request.post(`${appUrl}standin/standin/largeGroup`)
  }
  if (user) {
    const response = await context.request.post(`${appUrl}standin/standin/signIn`, {
      data: { username: user },
    })
    const { data: signInToken } = await response.json()
    await context.addInitScript(token => sessionStorage.setItem('secure:_qd_user_token_', token), signInToken)
  }
  await context.addInitScript(() => {
    /** Resolves after the frame in which the element is first visible. */
    window.waitForElement = selector =>
      new Promise(resolve => {
        const checkFrame = () => {
          if (document.querySelector(selector)) setTimeout(resolve)
          else requestAnimationFrame(checkFrame)
        }
        requestAnimationFrame(checkFrame)
      })
  })
  const page = await context.newPage()
  page.on('request', request => {
    const url = request.url()
    if (url.startsWith('http') && !url.startsWith('http://127.0.0.1:')) foreignUrls.add(url)
  })
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  return { context, page, devtools }
}

/** Measures how many scripts and styles the app loads before its first screen is ready. */
async function measureSizes(screenName, { user, readySelector }) {
  const { context, page } = await openPhone(user, 1)
  const sizesInKb = { js: 0, css: 0 }
  const pendingSizes = []
  page.on('response', response => {
    const [, extension] = /\/assets\/.*\.(js|css)$/.exec(response.url()) ?? []
    if (!extension) return
    const addSize = content => (sizesInKb[extension] += gzipSync(content).length / 1024)
    pendingSizes.push(response.body().then(addSize))
  })
  await page.goto(appUrl)
  await page.locator(readySelector).first().waitFor()
  await Promise.all(pendingSizes)
  await context.close()
  addResult(`script before ${screenName}, zipped`, sizesInKb.js, 'KB', 115)
  addResult(`styles before ${screenName}, zipped`, sizesInKb.css, 'KB', 10)
}

/** Measures how long the app takes until its first screen is ready, compared with an empty Vue page. */
async function measureStarts() {
  const measureStart = (url, { user, readySelector }) =>
    measureMedian(async () => {
      const { context, page } = await openPhone(user)
      await page.goto(url, { waitUntil: 'commit' })
      await page.evaluate(selector => window.waitForElement(selector), readySelector)
      const startMs = await page.evaluate(() => performance.now())
      await context.close()
      return startMs
    })
  const emptyPageUrl = `http://127.0.0.1:${emptyPageServer.address().port}/`
  const emptyPageMs = await measureStart(emptyPageUrl, { user: '', readySelector: '#done' })
  addResult('start of an empty Vue page', emptyPageMs, 'ms')
  for (const [screenName, screen] of Object.entries({ 'sign-in': signIn, home })) {
    const startMs = await measureStart(appUrl, screen)
    const ratio = (startMs / emptyPageMs).toFixed(1)
    addResult(`start to ${screenName}`, startMs, 'ms', 3000, `${ratio} x empty page`)
  }
}

/** Measures how long the first tap takes. The user taps 200 ms after home is visible, while the app is still loading. */
async function measureFirstTap() {
  const tapMs = await measureMedian(async () => {
    const { context, page } = await openPhone(home.user)
    await page.goto(appUrl, { waitUntil: 'commit' })
    await page.evaluate(selector => window.waitForElement(selector), home.readySelector)
    await page.waitForTimeout(200)
    const tapStart = performance.now()
    await page.locator('.home-search').tap()
    const duration = performance.now() - tapStart
    await context.close()
    return duration
  })
  addResult('first tap after the start', tapMs, 'ms', 500)
}

/** Measures how fast a tap on home opens the screen 车辆管理, and how fast the user gets back. */
async function measureNavigation() {
  const { context, page } = await openPhone(home.user)
  await page.goto(appUrl)
  await page.locator(home.readySelector).first().waitFor()
  await page.waitForTimeout(3000)
  // The browser itself measures the time from a tap to the next frame.
  await page.evaluate(() => {
    window.tapDurations = []
    const recordTaps = list => window.tapDurations.push(...list.getEntries().map(entry => entry.duration))
    new PerformanceObserver(recordTaps).observe({ type: 'event', durationThreshold: 16 })
  })

  /** Times until the screen is visible (`frame`), until it shows its data, and for going back. */
  const times = { frame: [], data: [], back: [] }
  for (let repetition = 0; repetition < repetitions; repetition++) {
    const openingTimes = page.evaluate(async () => {
      const tap = await new Promise(resolve =>
        addEventListener('click', resolve, { capture: true, once: true }),
      )
      await window.waitForElement('[data-route="manageCar/carManage/carManage"]')
      const frame = performance.now() - tap.timeStamp
      await window.waitForElement('.hub-card')
      return { frame, data: performance.now() - tap.timeStamp }
    })
    await page.locator('.home-tools button', { hasText: '车辆管理' }).tap()
    const { frame, data } = await openingTimes
    await page.waitForTimeout(600)
    times.frame.push(frame)
    times.data.push(data)
    times.back.push(await measureGoingBack(page))
  }

  const tapDurations = await page.evaluate(() => window.tapDurations)
  addResult('next frame after a tap', Math.max(...tapDurations), 'ms', 200)
  addResult('screen visible, without data', times.frame[0], 'ms', 400, 'first opening')
  addResult('', getMedian(times.frame), 'ms', 400, 'later openings')
  addResult('screen visible, with data', times.data[0], 'ms', 1000, 'first opening')
  addResult('', getMedian(times.data), 'ms', 1000, 'later openings')
  addResult('going back', getMedian(times.back), 'ms', 200)
  await context.close()
}

/** Goes back and returns how long it takes until the previous screen is visible. */
async function measureGoingBack(page) {
  const duration = await page.evaluate(async () => {
    const start = performance.now()
    history.back()
    await window.waitForElement('.page.leaving')
    return performance.now() - start
  })
  await page.waitForTimeout(600)
  return duration
}

/** Measures the time between two frames while the user scrolls through a long list of cars. */
async function measureScrolling() {
  const { context, page, devtools } = await openPhone(home.user)
  // Repeats the cars of the first page until the list is long enough.
  await page.route('**/vehicle/app/getPage', async route => {
    const body = await (await route.fetch()).json()
    const data = Array.from({ length: scrolledCars }, (_, index) => ({
      ...body.data[index % body.data.length],
      id: index + 1,
    }))
    await route.fulfill({ json: { ...body, data, total: scrolledCars } })
  })
  await page.goto(`${appUrl}#/manageCar/carList/carList?status=1`)
  await page
    .locator('.record-card')
    .nth(scrolledCars - 1)
    .waitFor({ state: 'attached' })
  await page.waitForTimeout(2000)
  await page.evaluate(() => {
    window.frameDurations = []
    let previousFrame = performance.now()
    const recordFrame = now => {
      window.frameDurations.push(now - previousFrame)
      previousFrame = now
      requestAnimationFrame(recordFrame)
    }
    requestAnimationFrame(recordFrame)
  })
  await devtools.send('Input.synthesizeScrollGesture', { x: 200, y: 700, yDistance: -15000, speed: 2500 })
  const frameDurations = (await page.evaluate(() => window.frameDurations)).sort((a, b) => a - b)
  const slowFrameMs = frameDurations[Math.floor(frameDurations.length * 0.95)]
  addResult(`95 % of frames, scrolling ${scrolledCars} cars`, slowFrameMs, 'ms', 34)
  await context.close()
}

/** Measures a long list and a filter with many options, in a large dealer group. */
async function measureLargeGroup() {
  const { context, page } = await openPhone(home.user, cpuSlowdown, { isLargeGroup: true })
  await page.route('**/vehicle/app/getPage', route =>
    route.continue({ postData: { ...route.request().postDataJSON(), pageSize: carsOfLargeGroup } }),
  )
  await page.goto(`${appUrl}#/manageCar/carList/carList?status=1`)
  const cards = page.locator('.record-card')
  await cards.nth(carsOfLargeGroup - 1).waitFor({ state: 'attached' })
  const goingBackMs = await measureMedian(async () => {
    await cards.first().tap()
    await page.locator('.car-photos img').first().waitFor()
    await page.waitForTimeout(1000)
    return measureGoingBack(page)
  })
  addResult(`back to a list of ${carsOfLargeGroup} cars`, goingBackMs, 'ms', 300)

  await page.getByRole('button', { name: '筛选' }).tap()
  const seriesField = page.getByRole('button', { name: '车系' })
  await seriesField.waitFor()
  await page.waitForTimeout(1000)
  const filterMs = await measureMedian(async () => {
    const duration = await seriesField.evaluate(async button => {
      const start = performance.now()
      button.click()
      await window.waitForElement('.picker-rows')
      return performance.now() - start
    })
    await page.locator('.picker-confirm').tap()
    await page.locator('.picker-rows').first().waitFor({ state: 'detached' })
    return duration
  })
  addResult('opening a filter with 6,000 series', filterMs, 'ms', 300)
  await context.close()
}

/** Measures whether the app releases the memory of screens that were closed. */
async function measureMemory() {
  const { context, page, devtools } = await openPhone(home.user, 1)
  const getMemoryInMb = async () => {
    await page.waitForTimeout(1000)
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024
  }
  const screens = page.locator('.page')
  let lastMessageId = 0
  /** Opens the detail screen of a car several times on top of each other, as push messages do. */
  const openScreens = async count => {
    for (let index = 1; index <= count; index++) {
      const extras = JSON.stringify({ fb: 100, pid: 1, id: ++lastMessageId })
      await page.evaluate(extras => window.hostEvent('push_message', { extras }), extras)
      await screens.nth(index).locator('.car-photos img').first().waitFor()
    }
  }
  /** Goes back from each of these screens. */
  const closeScreens = async count => {
    for (let index = count; index > 0; index--) {
      await page.goBack()
      await screens.nth(index).waitFor({ state: 'detached' })
    }
  }
  await page.goto(appUrl)
  await page.locator(home.readySelector).first().waitFor()
  // The first screen also loads scripts, which stay in memory.
  await openScreens(1)
  await closeScreens(1)
  const memoryAtHome = await getMemoryInMb()
  addResult('memory at home', memoryAtHome, 'MB')
  await openScreens(stackedScreens)
  addResult(`memory with ${stackedScreens} more screens`, await getMemoryInMb(), 'MB')
  await closeScreens(stackedScreens)
  addResult('memory after closing them', await getMemoryInMb(), 'MB', memoryAtHome + 1)
  await context.close()
}

/** Repeats a measurement and returns the median, because single results vary. */
async function measureMedian(measure) {
  const values = []
  for (let repetition = 0; repetition < repetitions; repetition++) values.push(await measure())
  return getMedian(values)
}

function getMedian(values) {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
}

/** Serves a page that only starts Vue: no app with Vue can start faster. */
async function serveEmptyVuePage() {
  const vue = readFileSync('node_modules/vue/dist/vue.runtime.esm-browser.prod.js')
  const html = `<!doctype html><div id="app"></div><script type="module">
    import { createApp, h } from '/vue.js'
    createApp({ render: () => h('p', { id: 'done' }, 'ok') }).mount('#app')
  </script>`
  const server = createServer((request, response) => {
    const script = request.url === '/vue.js'
    response
      .writeHead(200, { 'content-type': script ? 'text/javascript' : 'text/html' })
      .end(script ? vue : html)
  })
  await new Promise(resolve => server.listen(0, '127.0.0.1', resolve))
  return server
}
