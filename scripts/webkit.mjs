// Opens every screen in WebKit, the browser of iPhones, and fails when one reports an error. It draws on a display of
// its own. The build must also do without what only newer iPhones can read.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { runnerImport } from 'vite'

/** A busy machine is slow, not wrong. */
const patience = 120_000
/** WebKit lets a page change its history a hundred times in ten seconds; each visit does so twice. */
const pace = 210
const faults = []

for (const file of readdirSync('dist/assets').filter(name => name.endsWith('.js'))) {
  const [lookbehind] = /\(\?<[!=].{0,40}/.exec(readFileSync(`dist/assets/${file}`, 'utf8')) ?? []
  if (lookbehind) faults.push(`${file}: no iPhone before iOS 16.4 can read ${lookbehind}`)
}

const { packages } = (await runnerImport('./tests/screens.ts')).module
const { serve } = (await runnerImport('./tests/server.ts')).module
const screens = [...packages.values()].flat()
const programs = []
process.on('exit', () => programs.forEach(({ pid }) => process.kill(-pid, 'SIGKILL')))
for (const end of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(end, () => process.exit(1))
const server = await serve()
let browser
let route = 'start'
try {
  browser = await startBrowser()
  await startApp(server.gallery)
  for (const screen of screens) {
    route = screen.route
    const [found] = await Promise.all([run(visit, screen), wait(pace)])
    for (const fault of found) faults.push(`${route}: ${fault}`)
  }
} catch (error) {
  faults.push(`${route}: ${error.stack}`)
} finally {
  await browser?.('DELETE', '').catch(() => {})
  await server.close()
}
console.log([...faults, `${screens.length} screens in WebKit, ${faults.length} faults`].join('\n'))
process.exit(faults.length ? 1 : 0)

/** Gives the function that sends commands to a new window. */
async function startBrowser() {
  const display = start('Xvfb', ['-displayfd', '1', '-screen', '0', '800x900x24', '-nolisten', 'tcp'])
  const [number] = await once(display.stdout, 'data')
  const port = await freePort()
  start('WebKitWebDriver', [`--port=${port}`], {
    DISPLAY: `:${String(number).trim()}`,
    // One thread draws: Mesa's software renderer now and then crashes when several do, and the browser with it.
    WEBKIT_DISABLE_COMPOSITING_MODE: '1',
  })
  const send = async (method, path, body) => {
    const answer = await fetch(`http://127.0.0.1:${port}/session${path}`, {
      method,
      body: body && JSON.stringify(body),
      signal: AbortSignal.timeout(2 * patience),
    })
    const { value } = await answer.json()
    if (!answer.ok) throw new Error(value.message || value.error)
    return value
  }
  const timeouts = { script: patience, pageLoad: patience }
  for (const end = Date.now() + patience; ; await wait(100)) {
    try {
      const { sessionId } = await send('POST', '', { capabilities: { alwaysMatch: { timeouts } } })
      return (method, path, body) => send(method, `/${sessionId}${path}`, body)
    } catch (error) {
      // It does not listen yet.
      if (error.cause?.code !== 'ECONNREFUSED' || Date.now() > end) throw error
    }
  }
}

/** Each in a group of processes, which ends as a whole. */
function start(program, options, env) {
  const started = spawn(program, options, {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'ignore'],
    detached: true,
  })
  programs.push(started)
  return started
}

async function freePort() {
  const place = createServer().listen(0, '127.0.0.1')
  await once(place, 'listening')
  const { port } = place.address()
  place.close()
  return port
}

/** Runs a function of this file in the page. */
function run(work, ...args) {
  const script = `const done = arguments[arguments.length - 1]
    ;(${work})(...arguments).then(done, error => done([String(error)]))`
  return browser('POST', '/execute/async', { script, args })
}

/** Home, signed in, in a stand-in back end of its own. */
async function startApp(address) {
  await browser('POST', '/url', { url: `${new URL(address).origin}/standin/standin/none` })
  await run(async () => {
    document.cookie = 'world=webkit;path=/'
    const body = JSON.stringify({ username: 'admin' })
    const headers = { 'content-type': 'application/json' }
    const answer = await fetch('/standin/standin/signIn', { method: 'POST', headers, body })
    sessionStorage.setItem('secure:_qd_user_token_', (await answer.json()).data)
  })
  await browser('POST', '/url', { url: `${address}#/pages/home/home` })
  await run(async () => {
    window.faults = []
    const note = (...what) => window.faults.push(what.map(it => it?.stack ?? it).join(' '))
    addEventListener('error', ({ message }) => note(message))
    Object.assign(console, { error: note, warn: note })
    // Not every machine has a camera; this one is still asking whether the app may use it.
    const mediaDevices = { getUserMedia: () => new Promise(() => {}) }
    Object.defineProperty(navigator, 'mediaDevices', { value: mediaDevices })
    // Nothing slides.
    window.matchMedia = () => ({ matches: true })
    window.settled = async selector => {
      // A web page of somebody else's may take its time.
      const holds = () =>
        document.querySelector(selector) && !document.querySelector('.loading:not(:has(~ .host-web-view))')
      while (!holds()) await new Promise(resolve => setTimeout(resolve, 10))
    }
    await window.settled('.home-grid button')
  })
}

/** Opens a screen over home, as a tap there would, with what its opener hands over; gives what went wrong. */
async function visit({ route, query = {}, gives = {} }) {
  const { runtime, settled, faults } = window
  const opened = await runtime.openScreen(`/${route}`, query)
  for (const [name, value] of Object.entries(gives)) opened.emit(name, value)
  await settled(`[data-route="${route}"] > :not(.title-bar) > *`)
  await runtime.closeModals()
  await runtime.goBack()
  return faults.splice(0)
}
