import { beforeEach, expect, test, vi } from 'vitest'
import { createNativeBridge, type HostBridge } from './native'

const host = window as unknown as {
  nativeHost?: { postMessage(text: string): void }
  receiveFromHost(message: unknown): void
}
const received = vi.fn()
let sent: { id: number; command?: string }[]
let channel: HostBridge

beforeEach(async () => {
  vi.useFakeTimers()
  sent = []
  host.nativeHost = { postMessage: text => void sent.push(JSON.parse(text)) }
  channel = (await createNativeBridge(received))!
  return () => {
    delete host.nativeHost
    vi.useRealTimers()
  }
})

test('answers reach their own calls, whatever their order and form', async () => {
  const calls = [channel.call('pickImages', { count: 3 }), channel.call('contacts', undefined)]
  expect(sent).toEqual([
    { id: 1, command: 'pickImages', options: { count: 3 } },
    { id: 2, command: 'contacts' },
  ])
  host.receiveFromHost('{"id":2,"result":[]}')
  host.receiveFromHost({ id: 1, result: { tempFilePaths: ['a'] } })
  expect(await Promise.all(calls)).toEqual([{ tempFilePaths: ['a'] }, []])
})

test.each([
  ['/picture/车.jpg', `${location.origin}/picture/%E8%BD%A6.jpg`],
  ['https://a.cn/b.jpg?c=%25', 'https://a.cn/b.jpg?c=%25'],
  ['data:image/png;base64,AA==', 'data:image/png;base64,AA=='],
  ['', ''],
])('the picture %s is shared as %s', (given, imageUrl) => {
  void channel.call('share', { title: '/a', imageUrl: given })
  expect(sent).toMatchObject([{ options: { title: '/a', imageUrl } }])
})

test('a field that a host writes as null says nothing', async () => {
  const call = channel.call('copyText', { text: 'a' })
  host.receiveFromHost('{"id":null,"event":"app_show","payload":null,"result":null,"error":null}')
  expect(received).toHaveBeenCalledWith('app_show', undefined)
  host.receiveFromHost('{"id":1,"event":null,"payload":null,"result":"done","error":null}')
  expect(await call).toBe('done')
})

test('a command that the host refuses or does not know fails with its words', async () => {
  const call = channel.call('fly', undefined)
  host.receiveFromHost({ id: 1, error: 'unknown command' })
  await expect(call).rejects.toThrow('unknown command')
})

test.each([
  ['copyText', 10_000],
  ['pay', 30 * 60_000],
  ['start', 30 * 60_000],
  ['startRequestPermissions', 30 * 60_000],
])('%s without an answer fails after %i ms; a late one is ignored', async (command, limit) => {
  const ended = vi.fn()
  channel.call(command, {}).catch(ended)
  await vi.advanceTimersByTimeAsync(limit - 1)
  expect(ended).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(ended).toHaveBeenCalledWith(new Error(`${command}: no answer`))
  host.receiveFromHost({ id: 1, result: 1 })
})

test('events go both ways', () => {
  host.receiveFromHost('{"event":"push_message","payload":{"fb":100}}')
  expect(received).toHaveBeenCalledWith('push_message', { fb: 100 })
  channel.notify('loginJPush', 'alias')
  expect(sent).toEqual([{ event: 'loginJPush', payload: 'alias' }])
})
