import type { IncomingMessage, ServerResponse } from 'node:http'
import { Envelope, findRoute, ApiError, type ApiCall } from './api'
import { permVersion, signedInUser } from './areas/auth'
import { contractPages } from './areas/contractPages'
import { removeValues, findFailure } from './failures'
import { sendImage } from './pictures'
import { getWorld } from './world'

// An area that is broken takes only its own endpoints away.
for (const load of Object.values(import.meta.glob('./areas/*.ts'))) await load().catch(console.error)

/**
 * Answers one request below /standin/. "gateway/…" are the services of the gateway; "static" and "picture" are
 * pictures; "mobile", "common", "pc" and "chat" are pages of other web sites.
 */
export async function handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const { method = 'GET', headers } = request
  const url = new URL(request.url ?? '/', 'http://standin')
  const world = getWorld(/\bworld=([\w-]+)/.exec(headers.cookie ?? '')?.[1] ?? 'default')
  const [, service = '', rest = ''] = /^\/([^/]+)\/?(.*)$/.exec(url.pathname) ?? []
  if (service === 'static' || service === 'picture') return sendImage(world, url, response)
  if (['mobile', 'common', 'pc', 'chat'].includes(service)) {
    return webPage(response, contractPages[`${service}/${rest}`])
  }

  const path = service === 'gateway' ? rest : `${service}/${rest}`
  const json = (body: unknown, status = 200) =>
    void response
      .writeHead(status, {
        'content-type': 'application/json',
        'Perm-Version': String(world.get(permVersion).number),
      })
      // What a record has not set is null in it, not left out.
      .end(typeof body === 'string' ? body : JSON.stringify(body, (_, value) => value ?? null))

  const failure = await findFailure(world, path)
  // `SLOW=1 npm run browser` shows what does not wait for an answer.
  if (process.env.SLOW) await new Promise(resolve => setTimeout(resolve, 300 + Math.random() * 1200))
  if (failure && failure !== 'blank') return json(failure.body, failure.status)

  const route = findRoute(method, path)
  if (!route) return json({ code: 'A0404', msg: `替身后台尚无此接口：${method} ${path}` })
  const userId = signedInUser(world, headers.authorization)
  if (!userId && !route.open) return json({ code: 'A0230', msg: '登录已失效' })

  try {
    const { params, files } = await read(request, url)
    Object.assign(params, route.fields)
    const data = await route.answer({ world, userId, headers, params, files })
    const fields = data instanceof Envelope ? data.fields : { data: data ?? null }
    if (failure) fields.data = removeValues(fields.data)
    json({ code: service === 'saaswebapi' ? 0 : '00000', msg: '', ...fields })
  } catch (error) {
    if (!(error instanceof ApiError)) throw error
    json({ code: error.code, msg: error.msg, data: error.data ?? null })
  }
}

/** What a request carries: the fields of its query and its body in one record, or a JSON array as it is. */
async function read(request: IncomingMessage, url: URL): Promise<Pick<ApiCall, 'params' | 'files'>> {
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
    const sent = JSON.parse(body.toString()) as ApiCall['params']
    if (Array.isArray(sent)) return { params: sent, files }
    Object.assign(params, sent)
  }
  return { params, files }
}

/** Stands for a page of an outside web site: it shows its own address. */
function webPage(response: ServerResponse, page = anyPage): void {
  response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' }).end(page)
}

const anyPage = `<!doctype html>
<meta name="viewport" content="width=device-width" />
<title>外部网页</title>
<body style="font: 16px/1.6 sans-serif; padding: 24px; overflow-wrap: anywhere">
<p>此处显示外部网站的页面：</p>
<p id="address"></p>
<script>
  const show = async () => {
    address.textContent = decodeURIComponent(location.href.split('/standin/')[1])
    // What the stand-in knows of a page is shown in its place.
    const { data } = await (await fetch('/standin/page/' + location.hash.slice(2))).json()
    if (data) document.body.innerText = data
  }
  addEventListener('hashchange', show)
  show()
</script>`
