import type { IncomingMessage, ServerResponse } from 'node:http'
import { Envelope, findRoute, ApiError, type ApiCall } from './api'
import { permVersion, getSignedInUserId } from './areas/auth'
import { externalPages } from './areas/contracts'
import { removeAllButIds, simulateFailure } from './failures'
import { sendImage } from './images'
import { getWorld, type World } from './world'

// If one of the files has an error, only its own endpoints are missing.
for (const loadArea of Object.values(import.meta.glob('./areas/*.ts'))) await loadArea().catch(console.error)

/** First path segments of other websites, whose pages the app shows. The stand-in replaces these pages. */
const websites = ['mobile', 'common', 'pc', 'chat']

/**
 * Handles a request to /standin/. The first segment of the path is "gateway" or a service for endpoints, "static" or
 * "picture" for images, and one of `websites` for pages of other websites.
 */
export async function handleRequest(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const url = new URL(request.url ?? '/', 'http://standin')
  // Each browser has its own records. The cookie "world" contains their name.
  const worldName = /\bworld=([\w-]+)/.exec(request.headers.cookie ?? '')?.[1]
  const world = getWorld(worldName ?? 'default')
  const [, service = '', rest = ''] = /^\/([^/]+)\/?(.*)$/.exec(url.pathname) ?? []
  if (service === 'static' || service === 'picture') return sendImage(world, url, response)
  if (websites.includes(service)) return sendWebPage(response, externalPages[`${service}/${rest}`])

  const path = service === 'gateway' ? rest : `${service}/${rest}`
  const failure = await simulateFailure(world, path)
  // `SLOW=1 npm run browser` runs the browser tests with late responses. It finds code that doesn't wait for them.
  if (process.env.SLOW) await new Promise(resolve => setTimeout(resolve, 300 + Math.random() * 1200))
  if (failure && failure !== 'blank') return sendJson(world, response, failure.body, failure.status)

  sendJson(world, response, await callEndpoint(world, request, url, path, failure === 'blank'))
}

/** Sends a response of an endpoint. Its header tells the app whether the permissions of users have changed. */
function sendJson(world: World, response: ServerResponse, body: unknown, status = 200): void {
  const headers = {
    'content-type': 'application/json',
    'Perm-Version': String(world.get(permVersion).number),
  }
  // Missing values are sent as null.
  const text = typeof body === 'string' ? body : JSON.stringify(body, (_, value) => value ?? null)
  response.writeHead(status, headers).end(text)
}

/** Returns the body of the response to a request. With `onlyIds`, removes all values except the ids from its data. */
async function callEndpoint(
  world: World,
  request: IncomingMessage,
  url: URL,
  path: string,
  onlyIds: boolean,
): Promise<object> {
  const { method = 'GET', headers } = request
  const route = findRoute(method, path)
  if (!route) return { code: 'A0404', msg: `替身后台尚无此接口：${method} ${path}` }
  const userId = getSignedInUserId(world, headers.authorization)
  if (!userId && !route.open) return { code: 'A0230', msg: '登录已失效' }

  try {
    const { params, files } = await readRequest(request, url)
    Object.assign(params, route.fields)
    const result = await route.handle({ world, userId, headers, params, files })
    const fields = result instanceof Envelope ? result.fields : { data: result ?? null }
    if (onlyIds) fields.data = removeAllButIds(fields.data)
    // The service "saaswebapi" has a different code for success.
    const successCode = url.pathname.startsWith('/saaswebapi/') ? 0 : '00000'
    return { code: successCode, msg: '', ...fields }
  } catch (error) {
    if (!(error instanceof ApiError)) throw error
    return { code: error.code, msg: error.msg, data: error.data ?? null }
  }
}

/**
 * Reads the uploaded files of a request, and the fields of its query and its body as one object. If the body is a JSON
 * array, `params` is only this array.
 */
async function readRequest(request: IncomingMessage, url: URL): Promise<Pick<ApiCall, 'params' | 'files'>> {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  const body = Buffer.concat(chunks)
  const type = request.headers['content-type'] ?? ''
  const params: ApiCall['params'] = Object.fromEntries(url.searchParams)
  const files: ApiCall['files'] = []
  if (type.startsWith('multipart/form-data')) {
    const form = await new Response(body, { headers: { 'content-type': type } }).formData()
    for (const [name, value] of form) {
      if (typeof value === 'string') params[name] = value
      else files.push({ name, type: value.type, content: Buffer.from(await value.arrayBuffer()) })
    }
  } else if (type.startsWith('application/x-www-form-urlencoded')) {
    Object.assign(params, Object.fromEntries(new URLSearchParams(body.toString())))
  } else if (body.length) {
    const json = JSON.parse(body.toString()) as ApiCall['params']
    if (Array.isArray(json)) return { params: json, files }
    Object.assign(params, json)
  }
  return { params, files }
}

/** Sends a page that replaces the page of another website. By default, it shows its own address. */
function sendWebPage(response: ServerResponse, page = defaultPage): void {
  response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(page)
}

const defaultPage = `<!doctype html>
<meta name="viewport" content="width=device-width" />
<title>外部网页</title>
<body style="font: 16px/1.6 sans-serif; padding: 24px; overflow-wrap: anywhere">
<p>此处显示外部网站的页面：</p>
<p id="address"></p>
<script>
  const showAddress = async () => {
    address.textContent = decodeURIComponent(location.href.split('/standin/')[1])
    // Some endpoints return a text for the page. It replaces the address.
    const { data } = await (await fetch('/standin/page/' + location.hash.slice(2))).json()
    if (data) document.body.innerText = data
  }
  addEventListener('hashchange', showAddress)
  showAddress()
</script>`
