// Prints how fast the app starts, opens screens, scrolls and goes back: headless Chromium at phone size, the
// processor slowed six times, fixed data. Machines are noisy: the ratio to a bare Vue page of the same run tells
// more than the time. Only a broken size limit fails the run.
import { readFileSync } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { build, preview } from 'vite'
import { findChromium } from './chromium.mjs'

const runs = 5
const slowdown = 6
const stacked = 20
const cars = 200
const carsOfGroup = 500

process.env.STANDIN = '1'
const outDir = await mkdtemp(join(tmpdir(), 'bench-'))
const began = performance.now()
await build({ build: { outDir }, logLevel: 'error' })
const buildTime = performance.now() - began

const app = await preview({ build: { outDir }, preview: { port: 0, host: '127.0.0.1' }, logLevel: 'error' })
const bare = await serveBarePage()
const address = app.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath: findChromium() })

const signIn = { user: '', ready: '.login-main' }
const home = { user: 'admin', ready: '.home-grid button' }
const rows = [['', 'measured', 'limit', '']]
/** What the app asked for elsewhere, in all of the runs below. */
const foreign = new Set()
let broken = false

try {
  await measureSizes('sign-in', signIn)
  await measureSizes('home', home)
  await measureStarts()
  await measureFirstTap()
  await measureMoves()
  await measureScrolling()
  await measureLargeGroup()
  await measureMemory()
  row('addresses outside our own origin', foreign.size, '', 0)
  row('build', buildTime / 1000, 's', 4)
  for (const columns of rows) console.log(columns.map((text, at) => text.padEnd([44, 12, 14][at])).join(''))
  if (foreign.size) console.log([...foreign].join('\n'))
} finally {
  await browser.close()
  bare.close()
  await app.close()
  await rm(outDir, { recursive: true })
}
process.exit(broken ? 1 : 0)

function row(what, value, unit, limit, more = '') {
  const shown = number => `${Number(number.toFixed(number < 10 ? 1 : 0))} ${unit}`
  const over = value > limit
  rows.push([what, shown(value), limit === undefined ? '' : shown(limit), over ? `OVER ${more}` : more])
  if (over && (unit === 'KB' || unit === '')) broken = true
}

/** A phone on its first start; `user` is signed in, to a group fifty times as large if it is `large`. */
async function phone(user, rate = slowdown, { large = false } = {}) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 2,
  })
  if (large) {
    await context.addCookies([{ name: 'world', value: 'large', url: address }])
    await context.request.post(`${address}standin/standin/largeGroup`)
  }
  if (user) {
    const answer = await context.request.post(`${address}standin/standin/signIn`, {
      data: { username: user },
    })
    const { data: token } = await answer.json()
    await context.addInitScript(it => sessionStorage.setItem('secure:_qd_user_token_', it), token)
  }
  // Resolves in the frame that shows the element.
  await context.addInitScript(() => {
    window.shown = selector =>
      new Promise(resolve => {
        const look = () =>
          document.querySelector(selector) ? setTimeout(resolve) : requestAnimationFrame(look)
        requestAnimationFrame(look)
      })
  })
  const page = await context.newPage()
  page.on(
    'request',
    request => /^(?!http:\/\/127\.0\.0\.1:)http/.test(request.url()) && foreign.add(request.url()),
  )
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  return { context, page, devtools }
}

async function measureSizes(name, { user, ready }) {
  const { context, page } = await phone(user, 1)
  const size = { js: 0, css: 0 }
  const bodies = []
  page.on('response', response => {
    const url = response.url()
    const kind = /\/assets\/.*\.(js|css)$/.exec(url)?.[1]
    if (kind) bodies.push(response.body().then(body => (size[kind] += gzipSync(body).length / 1024)))
  })
  await page.goto(address)
  await page.locator(ready).first().waitFor()
  await Promise.all(bodies)
  await context.close()
  row(`script before ${name}, zipped`, size.js, 'KB', 115)
  row(`styles before ${name}, zipped`, size.css, 'KB', 10)
}

async function measureStarts() {
  const start = (url, { user, ready }) =>
    median(async () => {
      const { context, page } = await phone(user)
      await page.goto(url, { waitUntil: 'commit' })
      await page.evaluate(it => window.shown(it), ready)
      const took = await page.evaluate(() => performance.now())
      await context.close()
      return took
    })
  const least = await start(`http://127.0.0.1:${bare.address().port}/`, { user: '', ready: '#done' })
  row('start of a bare Vue page', least, 'ms')
  for (const [name, screen] of Object.entries({ 'sign-in': signIn, home })) {
    const took = await start(address, screen)
    row(`start to ${name}`, took, 'ms', 3000, `${(took / least).toFixed(1)} x bare`)
  }
}

/** How long home, which has shown for 200 ms, lets a tap wait for what is still loading. */
async function measureFirstTap() {
  const waited = await median(async () => {
    const { context, page } = await phone(home.user)
    await page.goto(address, { waitUntil: 'commit' })
    await page.evaluate(it => window.shown(it), home.ready)
    await page.waitForTimeout(200)
    const from = performance.now()
    await page.locator('.home-search').tap()
    const took = performance.now() - from
    await context.close()
    return took
  })
  row('the first tap after the start', waited, 'ms', 500)
}

async function measureMoves() {
  const { context, page } = await phone(home.user)
  await page.goto(address)
  await page.locator(home.ready).first().waitFor()
  await page.waitForTimeout(3000)
  // From the tap to the frame that answers it, as the browser itself counts.
  await page.evaluate(() => {
    window.taps = []
    new PerformanceObserver(list => window.taps.push(...list.getEntries().map(it => it.duration))).observe({
      type: 'event',
      durationThreshold: 16,
    })
  })
  const times = { frame: [], data: [], back: [] }
  for (let run = 0; run < runs; run++) {
    const opened = page.evaluate(async () => {
      const tap = await new Promise(resolve =>
        addEventListener('click', resolve, { capture: true, once: true }),
      )
      await window.shown('[data-route="manageCar/carManage/carManage"]')
      const frame = performance.now() - tap.timeStamp
      await window.shown('.hub-card')
      return { frame, data: performance.now() - tap.timeStamp }
    })
    await page.locator('.home-tools button', { hasText: '车辆管理' }).tap()
    const { frame, data } = await opened
    await page.waitForTimeout(600)
    times.frame.push(frame)
    times.data.push(data)
    times.back.push(await goBack(page))
  }
  row('a tap paints', Math.max(...(await page.evaluate(() => window.taps))), 'ms', 200)
  row('a screen shows its frame', times.frame[0], 'ms', 400, 'first opening')
  row('', middle(times.frame), 'ms', 400, 'later ones')
  row('a screen shows its data', times.data[0], 'ms', 1000, 'first opening')
  row('', middle(times.data), 'ms', 1000, 'later ones')
  row('going back', middle(times.back), 'ms', 200)
  await context.close()
}

/** How long the screen below takes to show. */
async function goBack(page) {
  const took = await page.evaluate(async () => {
    const from = performance.now()
    history.back()
    await window.shown('.page.leaving')
    return performance.now() - from
  })
  await page.waitForTimeout(600)
  return took
}

async function measureScrolling() {
  const { context, page, devtools } = await phone(home.user)
  await page.route('**/vehicle/app/getPage', async route => {
    const answer = await (await route.fetch()).json()
    const data = Array.from({ length: cars }, (_, at) => ({
      ...answer.data[at % answer.data.length],
      id: at + 1,
    }))
    await route.fulfill({ json: { ...answer, data, total: cars } })
  })
  await page.goto(`${address}#/manageCar/carList/carList?status=1`)
  await page
    .locator('.record-card')
    .nth(cars - 1)
    .waitFor({ state: 'attached' })
  await page.waitForTimeout(2000)
  await page.evaluate(() => {
    window.frames = []
    let last = performance.now()
    const tick = now => {
      window.frames.push(now - last)
      last = now
      requestAnimationFrame(tick)
    }
    requestAnimationFrame(tick)
  })
  await devtools.send('Input.synthesizeScrollGesture', { x: 200, y: 700, yDistance: -15000, speed: 2500 })
  const frames = (await page.evaluate(() => window.frames)).sort((a, b) => a - b)
  row(`95 % of frames, scrolling ${cars} cars`, frames[Math.floor(frames.length * 0.95)], 'ms', 34)
  await context.close()
}

async function measureLargeGroup() {
  const { context, page } = await phone(home.user, slowdown, { large: true })
  await page.route('**/vehicle/app/getPage', route =>
    route.continue({ postData: { ...route.request().postDataJSON(), pageSize: carsOfGroup } }),
  )
  await page.goto(`${address}#/manageCar/carList/carList?status=1`)
  const cards = page.locator('.record-card')
  await cards.nth(carsOfGroup - 1).waitFor({ state: 'attached' })
  const back = await median(async () => {
    await cards.first().tap()
    await page.locator('.car-photos img').first().waitFor()
    await page.waitForTimeout(1000)
    return goBack(page)
  })
  row(`back to a list of ${carsOfGroup} cars`, back, 'ms', 300)

  await page.getByRole('button', { name: '筛选' }).tap()
  const field = page.getByRole('button', { name: '车系' })
  await field.waitFor()
  await page.waitForTimeout(1000)
  const opened = await median(async () => {
    const took = await field.evaluate(async button => {
      const from = performance.now()
      button.click()
      await window.shown('.picker-rows')
      return performance.now() - from
    })
    await page.locator('.picker-confirm').tap()
    await page.locator('.picker-rows').first().waitFor({ state: 'detached' })
    return took
  })
  row('a filter with 6,000 series', opened, 'ms', 300)
  await context.close()
}

/** Each push message opens a car's record on top of the others; the first one only warms up. */
async function measureMemory() {
  const { context, page, devtools } = await phone(home.user, 1)
  const memory = async () => {
    await page.waitForTimeout(1000)
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024
  }
  const pages = page.locator('.page')
  let messages = 0
  const pile = async count => {
    for (let at = 1; at <= count; at++) {
      const extras = JSON.stringify({ fb: 100, pid: 1, id: ++messages })
      await page.evaluate(extras => window.hostEvent('push_message', { extras }), extras)
      await pages.nth(at).locator('.car-photos img').first().waitFor()
    }
  }
  const close = async count => {
    for (let left = count; left > 0; left--) {
      await page.goBack()
      await pages.nth(left).waitFor({ state: 'detached' })
    }
  }
  await page.goto(address)
  await page.locator(home.ready).first().waitFor()
  await pile(1)
  await close(1)
  const before = await memory()
  row('memory at home', before, 'MB')
  await pile(stacked)
  row(`memory with ${stacked} screens more`, await memory(), 'MB')
  await close(stacked)
  row('memory after closing them', await memory(), 'MB', before + 1)
  await context.close()
}

async function median(measure) {
  const values = []
  for (let run = 0; run < runs; run++) values.push(await measure())
  return middle(values)
}

function middle(values) {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)]
}

/** The least that a page made with the same view library can be. */
async function serveBarePage() {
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
