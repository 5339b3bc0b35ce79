// Opens every screen in WebKit, the browser engine of iPhones, and fails if a screen reports an error. WebKit runs on a
// virtual display. Also checks that the build contains no syntax that older iPhones can't read.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { runnerImport } from 'vite'

/** Long, because a busy machine may be slow. */
const timeoutMs = 120_000
/** WebKit allows 100 changes of the history in 10 seconds, and each visit makes two. */
const minVisitMs = 210
const errors = findUnsupportedSyntax()

const { screensByModule } = (await runnerImport('./tests/screens.ts')).module
const { serve } = (await runnerImport('./tests/server.ts')).module
const screens = [...screensByModule.values()].flat()

const processes = []
process.on('exit', () => processes.forEach(({ pid }) => process.kill(-pid, 'SIGKILL')))
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit(1))

const server = await serve()
/** Sends a WebDriver command to the browser window. */
let sendCommand
let currentRoute = 'start'
try {
  sendCommand = await startBrowser()
  await openHome(server.gallery)
  for (const screen of screens) {
    currentRoute = screen.route
    const [messages] = await Promise.all([runInPage(visitScreen, screen), wait(minVisitMs)])
    for (const message of messages) errors.push(`${currentRoute}: ${message}`)
  }
} catch (error) {
  errors.push(`${currentRoute}: ${error.stack}`)
} finally {
  await sendCommand?.('DELETE', '').catch(() => {})
  await server.close()
}
console.log([...errors, `${screens.length} screens in WebKit, ${errors.length} errors`].join('\n'))
process.exit(errors.length ? 1 : 0)

/** Finds regular expressions with a lookbehind in the build. iPhones before iOS 16.4 can't load a script with them. */
function findUnsupportedSyntax() {
  const scripts = readdirSync('dist/assets').filter(name => name.endsWith('.js'))
  return scripts.flatMap(name => {
    const lookbehind = /\(\?<[!=].{0,40}/.exec(readFileSync(`dist/assets/${name}`, 'utf8'))
    return lookbehind ? [`${name}: iPhones before iOS 16.4 can't read ${lookbehind[0]}`] : []
  })
}

/** Opens a browser window and returns the function that sends commands to it. */
async function startBrowser() {
  const display = startProcess('Xvfb', ['-displayfd', '1', '-screen', '0', '800x900x24', '-nolisten', 'tcp'])
  const [displayNumber] = await once(display.stdout, 'data')
  const port = await findFreePort()
  startProcess('WebKitWebDriver', [`--port=${port}`], {
    DISPLAY: `:${String(displayNumber).trim()}`,
    // Makes WebKit draw in a single thread, because Mesa's software renderer sometimes crashes when several threads draw.
    WEBKIT_DISABLE_COMPOSITING_MODE: '1',
  })

  /** Sends a request to the WebDriver server, which controls the browser. */
  async function sendRequest(method, path, body) {
    const response = await fetch(`http://127.0.0.1:${port}/session${path}`, {
      method,
      body: body && JSON.stringify(body),
      signal: AbortSignal.timeout(2 * timeoutMs),
    })
    const { value } = await response.json()
    if (!response.ok) throw new Error(value.message || value.error)
    return value
  }

  const timeouts = { script: timeoutMs, pageLoad: timeoutMs }
  const deadline = Date.now() + timeoutMs
  while (true) {
    try {
      const { sessionId } = await sendRequest('POST', '', { capabilities: { alwaysMatch: { timeouts } } })
      return (method, path, body) => sendRequest(method, `/${sessionId}${path}`, body)
    } catch (error) {
      const isStillStarting = error.cause?.code === 'ECONNREFUSED'
      if (!isStillStarting || Date.now() > deadline) throw error
    }
    await wait(100)
  }
}

/** Starts a process in a group of its own, so that its child processes can be ended together with it. */
function startProcess(command, args, env) {
  const child = spawn(command, args, {
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'ignore'],
    detached: true,
  })
  processes.push(child)
  return child
}

/** Returns a port that no other program uses. */
async function findFreePort() {
  const testServer = createServer().listen(0, '127.0.0.1')
  await once(testServer, 'listening')
  const { port } = testServer.address()
  testServer.close()
  return port
}

/** Runs an async function of this file in the page. The function can't use other names of this file. */
function runInPage(pageFunction, ...args) {
  const script = `const done = arguments[arguments.length - 1]
    ;(${pageFunction})(...arguments).then(done, error => done([String(error)]))`
  return sendCommand('POST', '/execute/async', { script, args })
}

/** Opens home with a signed-in user and new data in the stand-in back end. */
async function openHome(appUrl) {
  // The cookie and the token can be set only on a page of the app's origin.
  await sendCommand('POST', '/url', { url: `${new URL(appUrl).origin}/standin/standin/none` })
  await runInPage(async () => {
    document.cookie = 'world=webkit;path=/'
    const body = JSON.stringify({ username: 'admin' })
    const headers = { 'content-type': 'application/json' }
    const response = await fetch('/standin/standin/signIn', { method: 'POST', headers, body })
    sessionStorage.setItem('secure:_qd_user_token_', (await response.json()).data)
  })
  await sendCommand('POST', '/url', { url: `${appUrl}#/pages/home/home` })
  await runInPage(async () => {
    window.errorMessages = []
    const recordError = (...values) =>
      window.errorMessages.push(values.map(value => value?.stack ?? value).join(' '))
    addEventListener('error', ({ message }) => recordError(message))
    Object.assign(console, { error: recordError, warn: recordError })
    // Some machines have no camera. This replacement behaves as if the user hadn't answered the permission dialog yet.
    const mediaDevices = { getUserMedia: () => new Promise(() => {}) }
    Object.defineProperty(navigator, 'mediaDevices', { value: mediaDevices })
    // Turns animations off, as if the user had chosen reduced motion.
    window.matchMedia = () => ({ matches: true })
    window.waitForScreen = async selector => {
      // A web page of another site may keep its loading overlay.
      const isReady = () =>
        document.querySelector(selector) && !document.querySelector('.loading:not(:has(~ .host-web-view))')
      while (!isReady()) await new Promise(resolve => setTimeout(resolve, 10))
    }
    await window.waitForScreen('.home-grid button')
  })
}

/** Opens a screen from home, sends it what its opener would send, and closes it. Returns the errors that it reported. */
async function visitScreen({ route, query = {}, channelMessages = {} }) {
  const { runtime, waitForScreen, errorMessages } = window
  const channel = await runtime.openScreen(`/${route}`, query)
  for (const [name, value] of Object.entries(channelMessages)) channel.emit(name, value)
  await waitForScreen(`[data-route="${route}"] > :not(.title-bar) > *`)
  await runtime.closeModals()
  await runtime.goBack()
  return errorMessages.splice(0)
}
