import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

interface HostCall {
  name: string
  options: { path: string; text: string; kind: string; title: string }
}

test('a car is shared as a grid, as a poster without its price and as a card, each reported once it is out', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageCar/carDetail/carDetail?id=8')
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

  // A photo that its host has no more.
  await page.route(/rear\.jpg\?.*q_100/, route => route.fulfill({ status: 404 }))
  await page.getByRole('button', { name: '分享' }).tap()
  const share = screen('manageCar/carShare/carShareSingle')
  async function send(name: string) {
    await waitBetweenTaps()
    await share.locator('footer').getByRole('button', { name, exact: true }).tap()
  }
  await share.getByAltText('小程序码').first().waitFor()
  await answer('share', {})

  // No grid with a hole leaves the phone.
  await send('保存图片')
  await page.getByText('有图片已失效，请更换图片').waitFor()
  expect(await called('saveToAlbum')).toEqual([])
  await page.unrouteAll()
  // The album takes three of them: the next try goes on with the fourth.
  await page.evaluate(() => {
    const { hostAnswers } = window as unknown as { hostAnswers: object }
    let taken = 0
    const get = () => (++taken === 4 ? Promise.reject(new Error('full')) : null)
    Object.defineProperty(hostAnswers, 'saveToAlbum', { get, configurable: true })
  })
  await send('保存图片')
  await page.getByText('图片保存失败，请重试').waitFor()
  await send('保存图片')
  await expect.poll(() => reports).toEqual([['bc', 0]])
  // Eight photos with the code in their middle: the only tile without a photo.
  const tiles = (await called('saveToAlbum')).map(({ path }) => path)
  expect(tiles.splice(3, 1)).toEqual([tiles[3]])
  expect(tiles).toHaveLength(9)
  expect(tiles.filter(tile => tile === tiles[4])).toHaveLength(1)

  // An empty text is neither copied nor said to be.
  const text = share.getByLabel('文案', { exact: true })
  const copies = (await called('copyText')).length
  await text.fill('')
  expect(await share.getByText('复制文案').isDisabled()).toBe(true)
  await send('保存图片')
  await expect.poll(() => reports.splice(1)).toEqual([['bc', 0]])
  expect(await called('copyText')).toHaveLength(copies)

  // A look at the posters leaves the text alone; a tap on one that hides the price hides it there too.
  await text.fill('自己写的')
  await share.getByRole('button', { name: '拼图', exact: true }).tap()
  await share.getByText('精品车源').waitFor()
  expect(await text.inputValue()).toBe('自己写的')
  await share.locator('li', { hasText: '精品车源' }).getByRole('button').tap()
  await expect.poll(() => text.inputValue()).toContain('14.???')
  // What can't be saved is not reported, and may be tried again.
  await answer('startRequestPermissions', { result: 0 })
  await send('朋友圈')
  await page.getByText('图片保存失败，请重试').waitFor()
  await answer('startRequestPermissions', { result: 1 })
  await send('朋友圈')
  await expect.poll(() => reports.slice(1)).toEqual([['wxpyq', 911]])
  expect((await called('copyText')).at(-1)!.text).toContain('14.???')

  await share.getByRole('button', { name: '微信小程序', exact: true }).tap()
  await send('微信')
  await expect.poll(() => reports.slice(2)).toEqual([['wx', '']])
  expect((await called('share')).map(({ kind }) => kind)).toEqual(['image', 'miniProgram'])

  // Whoever leaves while the album is being filled has ended the share.
  const saved = (await called('saveToAlbum')).length
  await page.evaluate(() => {
    const { hostAnswers } = window as unknown as { hostAnswers: object }
    const value = new Promise(done => addEventListener('popstate', () => setTimeout(done, 500)))
    Object.defineProperty(hostAnswers, 'saveToAlbum', { value })
  })
  await share.getByRole('button', { name: '多图', exact: true }).tap()
  await send('微信')
  await expect.poll(async () => (await called('saveToAlbum')).length).toBe(saved + 1)
  await page.goBack()
  await page.waitForTimeout(1000)
  expect([reports.length, (await called('launchApp')).length]).toEqual([3, 0])
})

test('customers get the price of the moment and no papers; a sheet left open overnight closes', async () => {
  const { page, screen } = await openPhone('/manageCar/carDetail/carDetail?id=8')
  await page.clock.install()
  const button = page.getByRole('button', { name: '分享' })
  await button.waitFor()
  // A colleague has changed the price and put the owner's name among the photos.
  await page.route(/app\/getDetails\/8/, async route => {
    const response = await route.fetch()
    const answer = await response.json()
    const paper = { imgUrl: '/standin/picture/paper/行驶证正页.jpg', isVehicleImg: false }
    Object.assign(answer.data, { suggestedSellingPrice: '13.6', images: [paper, ...answer.data.images] })
    await route.fulfill({ response, json: answer })
  })
  await button.tap()
  const share = screen('manageCar/carShare/carShareSingle')
  await expect.poll(() => share.getByLabel('文案', { exact: true }).inputValue()).toContain('13.6万')
  expect(await share.locator('li img').first().getAttribute('data-address')).toContain('left_anterior_45')

  await page.clock.fastForward('24:00:00')
  await share.waitFor({ state: 'detached' })
})
