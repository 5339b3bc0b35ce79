// Prints how the app starts, opens screens and goes back: headless Chromium at phone size, the processor slowed
// six times, fixed data. Machines are noisy: the ratios against a bare Vue page of the same run tell more.
import { createServer } from 'node:http'
import { existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright-core'
import { build, preview } from 'vite'

const runs = 5
const slowdown = 6
const home = '#/pages/center/loginInfo/loginInfo'

await build({ logLevel: 'error' })
const app = await preview({ preview: { port: 0, host: '127.0.0.1' }, logLevel: 'error' })
const address = app.resolvedUrls.local[0]
const bare = await serveBarePage()
const browser = await chromium.launch({ executablePath: findChromium() })

const rows = []
const row = (what, value, limit = '') => rows.push({ what, value, limit })

const sizes = await loadedSizes()
row('script before the first screen, zipped', `${sizes.js} KB`, '150 KB')
row('styles before the first screen, zipped', `${sizes.css} KB`, '40 KB')
row('addresses outside our own origin', sizes.foreign.length, '0')

const bareStart = await median(() => start(`http://127.0.0.1:${bare.address().port}/`, '#done'))
const appStart = await median(() => start(address + home, '.login-rows li'))
row('bare Vue page', `${bareStart} ms`)
row('start to the first screen', `${appStart} ms`, `${(appStart / bareStart).toFixed(1)} x bare`)

const moves = await measureMoves()
row('open a screen', `${moves.open} ms`)
row('go back', `${moves.back} ms`)
row('memory at the start', `${moves.before} MB`)
row('memory with 20 screens more', `${moves.stacked} MB`)
row('memory after closing them', `${moves.after} MB`)

console.table(rows)
await browser.close()
await app.close()
bare.close()

async function phone() {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
  const answer = await context.request.post(`${address}standin/standin/signIn`, { data: { username: 'admin' } })
  const { data: token } = await answer.json()
  await context.addInitScript(it => sessionStorage.setItem('secure:_qd_user_token_', it), token)
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  return { context, page, devtools }
}

async function start(url, ready) {
  const { context, page, devtools } = await phone()
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  const began = performance.now()
  await page.goto(url, { waitUntil: 'commit' })
  await page.locator(ready).first().waitFor()
  const took = performance.now() - began
  await context.close()
  return took
}

async function loadedSizes() {
  const { context, page } = await phone()
  const loaded = { js: 0, css: 0, foreign: [] }
  page.on('response', async response => {
    const url = response.url()
    if (!url.startsWith(address) && !url.startsWith('data:') && !url.startsWith('blob:')) loaded.foreign.push(url)
    const kind = /assets\/.*\.(js|css)$/.exec(url)?.[1]
    if (kind) loaded[kind] += gzipSync(await response.body()).length / 1024
  })
  await page.goto(address + home)
  await page.locator('.login-rows li').first().waitFor()
  await context.close()
  return { ...loaded, js: loaded.js.toFixed(0), css: loaded.css.toFixed(0) }
}

async function measureMoves() {
  const { context, page, devtools } = await phone()
  await page.goto(address + home)
  await page.locator('.login-rows li').first().waitFor()
  const memory = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    return ((await devtools.send('Runtime.getHeapUsage')).usedSize / 1024 / 1024).toFixed(1)
  }
  const openOne = async () => {
    const count = await page.locator('.page').count()
    await page.locator('.page').last().locator('button:visible').nth(count === 1 ? 0 : 0).evaluate(it => it.click())
    await page.waitForFunction(it => document.querySelectorAll('.page').length > it, count)
  }
  const goBack = async () => {
    const count = await page.locator('.page').count()
    await page.goBack()
    await page.waitForFunction(it => document.querySelectorAll('.page').length < it, count)
  }
  await openOne()
  await goBack()
  const before = await memory()
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  const open = await median(async () => {
    const began = performance.now()
    await openOne()
    const took = performance.now() - began
    await page.waitForTimeout(400)
    if ((await page.locator('.page').count()) > 1) await goBack()
    return took
  })
  await openOne()
  await page.waitForTimeout(400)
  const began = performance.now()
  await goBack()
  const back = (performance.now() - began).toFixed(0)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return { open, back, before, ...(await measureStack(page, memory, goBack)) }
}

/** Twenty screens on top of each other: the first one's list opens a record, whose address is opened again. */
async function measureStack(page, memory, goBack) {
  const screens = 20
  for (let count = 0; count < screens; count++) {
    await page.locator('.page').first().locator('.login-rows button').first().evaluate(it => it.click())
    await page.waitForFunction(it => document.querySelectorAll('.page').length > it, count + 1)
  }
  const stacked = await memory()
  for (let count = 0; count < screens; count++) await goBack()
  return { stacked, after: await memory() }
}

async function median(measure) {
  const values = []
  for (let run = 0; run < runs; run++) values.push(await measure())
  return Math.round(values.sort((a, b) => a - b)[Math.floor(runs / 2)])
}

/** The least that a page made with the same view library can be. */
async function serveBarePage() {
  const vue = readFileSync('node_modules/vue/dist/vue.runtime.esm-browser.prod.js')
  const html = `<div id="app"></div><script type="module">
    import { createApp, h } from '/vue.js'
    createApp({ render: () => h('p', { id: 'done' }, 'ok') }).mount('#app')
  </script>`
  const server = createServer((request, response) => {
    const script = request.url === '/vue.js'
    response.writeHead(200, { 'content-type': script ? 'text/javascript' : 'text/html' }).end(script ? vue : html)
  })
  await new Promise(resolve => server.listen(0, '127.0.0.1', resolve))
  return server
}

function findChromium() {
  const names = ['chromium', 'chromium-browser', 'google-chrome']
  const folders = process.env.PATH.split(delimiter)
  return (
    process.env.CHROMIUM_PATH ?? folders.flatMap(folder => names.map(name => join(folder, name))).find(existsSync)
  )
}
