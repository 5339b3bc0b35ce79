import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

interface HostCall {
  name: string
  options: { path: string; text: string; kind: string; title: string }
}

test('a car is shared as a grid, as a poster without its price and as a card, each reported once it is out', async () => {
  const { page, screen, pause } = await openPhone('/manageCar/carDetail/carDetail?id=8')
  const reports: unknown[] = []
  page.on('request', request => {
    const { path, templateId } = request.url().endsWith('shareSucceed') ? request.postDataJSON() : {}
    if (path) reports.push([path, templateId])
  })
  const called = (name: string) =>
    page.evaluate(
      wanted =>
        (window as unknown as { hostCalls: HostCall[] }).hostCalls
          .filter(call => call.name === wanted)
          .map(({ options }) => options),
      name,
    )
  const answer = (name: string, value: unknown) =>
    page.evaluate(
      ([name, value]) => {
        const { hostAnswers } = window as unknown as { hostAnswers: Record<string, unknown> }
        if (value === undefined) delete hostAnswers[name as string]
        else hostAnswers[name as string] = value
      },
      [name, value] as const,
    )

  await page.getByRole('button', { name: '分享' }).tap()
  const share = screen('manageCar/carShare/carShareSingle')
  const send = (name: string) => share.locator('footer').getByRole('button', { name, exact: true }).tap()
  await share.getByAltText('小程序码').first().waitFor()
  await answer('share', {})

  // Shown on the screen, but out of reach when it is drawn: no grid with a hole leaves the phone.
  await page.route(/x-oss-process/, route => route.abort())
  await send('保存图片')
  await page.getByText('图片生成失败，请重试').waitFor()
  expect(await called('saveToAlbum')).toEqual([])
  await page.unroute(/x-oss-process/)
  await send('保存图片')
  await expect.poll(() => reports).toEqual([['bc', 0]])
  // Eight photos with the code in their middle: the only tile without a photo.
  const tiles = (await called('saveToAlbum')).map(({ path }) => path)
  expect(tiles).toHaveLength(9)
  expect(tiles.filter(tile => tile === tiles[4])).toHaveLength(1)

  await share.getByRole('button', { name: '拼图', exact: true }).tap()
  // The first poster hides the price, and so does the text, without a tap on it.
  // What can't be saved is not reported, and may be tried again.
  await answer('startRequestPermissions', { result: 0 })
  await send('朋友圈')
  await page.getByText('图片保存失败，请重试').waitFor()
  await answer('startRequestPermissions', { result: 1 })
  await pause()
  await send('朋友圈')
  await expect.poll(() => reports.slice(1)).toEqual([['wxpyq', 911]])
  expect((await called('copyText')).at(-1)!.text).toContain('14.???')

  await pause()
  await share.getByRole('button', { name: '微信小程序', exact: true }).tap()
  await send('微信')
  await expect.poll(() => reports.slice(2)).toEqual([['wx', '']])
  expect((await called('share')).map(({ kind }) => kind)).toEqual(['image', 'miniProgram'])
})
