import type { IncomingMessage, ServerResponse } from 'node:http'
import { Envelope, Refusal, routes, type Call, type Route } from './api'
import { signedInUser } from './areas/auth'
import { failures } from './failures'
import { picture } from './pictures'
import { worldOf, type World } from './world'

import.meta.glob('./areas/*.ts', { eager: true })

/** Answers one request below /standin/: "gateway/…" and "saaswebapi/…" are services, the rest are pages and pictures. */
export async function handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
  const url = new URL(request.url ?? '/', 'http://standin')
  const world = worldOf(/\bworld=([\w-]+)/.exec(request.headers.cookie ?? '')?.[1] ?? 'default')
  const [, service = '', path = ''] = /^\/([^/]+)\/(.*)$/.exec(url.pathname) ?? []

  if (service === 'static' || service === 'picture') return picture(world, url, response)

  const found = findRoute(request.method ?? 'GET', service === 'gateway' ? path : `${service}/${path}`)
  const json = (status: number, body: unknown) =>
    response
      .writeHead(status, { 'content-type': 'application/json', 'Perm-Version': permVersion(world) })
      .end(typeof body === 'string' ? body : JSON.stringify(body))

  const failure = await failures(world, request, path)
  if (failure) return void json(failure.status, failure.body)
  if (!found) return void json(404, { code: 'A0404', msg: `替身后台尚无此接口：${request.method} ${path}` })

  const userId = signedInUser(world, request.headers.authorization ?? '')
  if (!userId && !found.route.open) return void json(200, { code: 'A0230', msg: '登录已失效' })

  const legacy = service === 'saaswebapi'
  try {
    const call: Call = {
      world,
      userId,
      headers: request.headers,
      ...(await read(request, url, found.fields)),
    }
    const data = await found.route.answer(call)
    const fields = data instanceof Envelope ? data.fields : { data: data ?? null }
    json(200, { code: legacy ? 0 : '00000', msg: '', ...fields })
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    json(200, { code: error.code, msg: error.msg, data: error.data ?? null })
  }
}

const versions = new WeakMap<World, number>()
const permVersion = (world: World) => String(versions.get(world) ?? 1)
/** Makes the app load the user's rights again with its next answer. */
export const raisePermVersion = (world: World) => versions.set(world, (versions.get(world) ?? 1) + 1)

function findRoute(
  method: string,
  path: string,
): { route: Route; fields: Record<string, string> } | undefined {
  const parts = path.split('/')
  for (const route of routes) {
    const pattern = route.path.split('/')
    if (route.method !== method || pattern.length !== parts.length) continue
    const fields: Record<string, string> = {}
    const fits = pattern.every((part, at) => {
      if (!part.startsWith('{')) return part === parts[at]
      fields[part.slice(1, -1)] = decodeURIComponent(parts[at]!)
      return true
    })
    if (fits) return { route, fields }
  }
}

async function read(request: IncomingMessage, url: URL, fields: Record<string, string>) {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  const body = Buffer.concat(chunks)
  const type = request.headers['content-type'] ?? ''
  const query = Object.fromEntries(url.searchParams)
  let sent: unknown = {}
  const files: Call['files'] = []
  if (type.startsWith('multipart/form-data')) {
    const form = await new Response(body, { headers: { 'content-type': type } }).formData()
    for (const [name, value] of form) {
      if (typeof value === 'string') Object.assign(sent as object, { [name]: value })
      else files.push({ name, type: value.type, content: Buffer.from(await value.arrayBuffer()) })
    }
  } else if (type.startsWith('application/x-www-form-urlencoded')) {
    sent = Object.fromEntries(new URLSearchParams(body.toString()))
  } else if (body.length) {
    sent = JSON.parse(body.toString())
  }
  const params = Array.isArray(sent) ? sent : { ...query, ...(sent as object), ...fields }
  return { params: params as Record<string, any>, files }
}
