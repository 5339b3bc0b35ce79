import { expect, test } from 'vitest'
import { openPhone, useBrowser, type Phone } from './phone'

useBrowser()

const stock = '?status=1&typeCode=stock_manage'
const chooserRoute = 'manageCar/carList/carShareList'
const shareRoute = 'manageCar/carShare/carShareMulti'

/** What the phone asks of the share service, and what it hands to the host, which takes everything. */
async function watch({ page }: Phone) {
  await page.waitForFunction(() => 'hostAnswers' in window)
  await page.evaluate(() => {
    const taken = { share: null, saveToAlbum: null, launchApp: null, copyText: null }
    Object.assign((window as unknown as { hostAnswers: object }).hostAnswers, taken)
  })
  const asked: { name: string; params: Record<string, unknown> }[] = []
  page.on('request', request => {
    const { pathname, searchParams } = new URL(request.url())
    const [, name] = /\/share\/(\w+)$/.exec(pathname) ?? []
    if (name) asked.push({ name, params: request.postDataJSON() ?? Object.fromEntries(searchParams) })
  })
  const of = (name: string) => asked.filter(it => it.name === name).map(it => it.params)
  const given = (command: string) =>
    page.evaluate(command => {
      const { hostCalls } = window as unknown as {
        hostCalls: { name: string; options: Record<string, string> }[]
      }
      return hostCalls.filter(({ name }) => name === command).map(({ options }) => options)
    }, command)
  return { of, given }
}

/** Width and height of a PNG in a data address. */
function sizeOf(picture = ''): number[] {
  const header = Buffer.from(picture.split(',')[1]!, 'base64')
  return [header.readUInt32BE(16), header.readUInt32BE(20)]
}

async function chooseCars(phone: Phone, count: number) {
  const chooser = phone.screen(chooserRoute)
  await chooser.getByRole('checkbox').nth(count).waitFor()
  for (let at = 0; at < count; at++) await chooser.getByRole('checkbox').nth(at).tap()
  await phone.waitBetweenTaps()
  await chooser.getByText('分享', { exact: true }).tap()
  return phone.screen(shareRoute)
}

test('eight cars go out as nine pictures, the code in the middle and into the chat', async () => {
  const phone = await openPhone(`/${chooserRoute}${stock}`)
  const { of, given } = await watch(phone)
  const share = await chooseCars(phone, 8)
  await share.getByText('多图', { exact: true }).tap()
  await share.getByRole('button', { name: '微信', exact: true }).tap()
  await expect.poll(() => given('share')).toHaveLength(1)

  const saved = (await given('saveToAlbum')).map(({ path }) => path)
  expect(saved.map(sizeOf)).toEqual(Array(9).fill([500, 500]))
  expect(new Set(saved).size).toBe(9)
  expect((await given('share'))[0]).toMatchObject({ to: 'friend', kind: 'image', path: saved[4] })
  const [{ busId: shareId }] = of('getQrCode').filter(({ busType }) => busType === 4) as [{ busId: number }]
  expect(of('shareSucceed')).toEqual([{ path: 'wx', shareId, templateId: 0, templateType: 1 }])
})

test('three cars stand on the poster of a topic; each poster that went out has a record of its own', async () => {
  const phone = await openPhone(`/${chooserRoute}${stock}`)
  const { of, given } = await watch(phone)
  const share = await chooseCars(phone, 3)
  await share.getByText('专题推车', { exact: true }).tap()
  await share.locator('li', { hasText: '低里程精选' }).getByRole('button').tap()
  for (const count of [1, 2]) {
    await phone.waitBetweenTaps()
    await share.getByRole('button', { name: '朋友圈' }).tap()
    await expect.poll(() => given('share')).toHaveLength(count)
    await expect.poll(() => of('getQrCode').filter(({ busType }) => busType === 5)).toHaveLength(count + 1)
  }
  const pictures = (await given('share')).map(({ path }) => path)
  expect(pictures.map(sizeOf)).toEqual([750, 750].map(width => [width, 1333]))
  expect(pictures[0]).not.toBe(pictures[1])
  expect(await given('saveToAlbum')).toEqual([])
  const codes = of('getQrCode').filter(({ busType }) => busType === 5)
  expect(of('shareSucceed').map(({ shareId }) => shareId)).toEqual(codes.slice(0, 2).map(it => it.busId))
  expect(of('shareSucceed')[0]).toMatchObject({ path: 'wxpyq', templateType: 2 })

  // Without a new record the poster stays as the user left it.
  await phone.postToStandIn('standin/failures', { 'erp-manage-vehicle/share/getMore': { code: 'A0400' } })
  await phone.waitBetweenTaps()
  await share.getByText('更换小程序码').locator('visible=true').tap()
  await phone.page.getByText('抖音小程序码').tap()
  await phone.page.getByText('确定更换').tap()
  for (const count of [3, 4]) {
    await phone.waitBetweenTaps()
    await share.getByRole('button', { name: '朋友圈' }).tap()
    await expect.poll(() => given('share')).toHaveLength(count)
    await phone.page.getByText('服务异常').waitFor()
    await phone.page.getByText('服务异常').waitFor({ state: 'hidden' })
  }
  const [before, third, fourth] = (await given('share')).slice(1).map(({ path }) => path)
  expect(third).not.toBe(before)
  expect(fourth).toBe(third)
})

test('the cars of a topic are shared at the price of the moment', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone(
    '/pages/marketTemplate/marketTemplateDetail?id=49',
  )
  const topic = screen('pages/marketTemplate/marketTemplateDetail')
  await topic.getByText('选择车辆').tap()
  const chooser = screen('manageCar/carList/carShareListSelect')
  for (const at of [0, 1]) await chooser.getByRole('checkbox').nth(at).tap()
  await chooser.locator('.title-bar').getByText('确定').tap()
  await expect.poll(() => topic.locator('.topic-car').count()).toBe(2)
  await page.route(/getShareVehicleInfo/, async route => {
    const response = await route.fetch()
    const answer = await response.json()
    for (const car of answer.data) car.suggestedSellingPrice = '13.6'
    await route.fulfill({ response, json: answer })
  })
  await waitBetweenTaps()
  await topic.getByText('分享', { exact: true }).tap()
  await screen('manageCar/carShare/specialCarShare').getByText('13.6万').nth(1).waitFor()
})

test('a list is shared as it was filtered, by a link, and its card prints the price of the moment', async () => {
  const phone = await openPhone(`/manageCar/carList/carList${stock}`)
  const { of, given } = await watch(phone)
  const list = phone.screen('manageCar/carList/carList')
  const total = list.locator('.list-head b')
  const all = await total.innerText()
  await list.getByText('筛选').tap()
  const filter = phone.screen('manageCommon/commonFilterList/commonFilterList')
  await filter.locator('.form-row', { hasText: '大区门店' }).getByText('请选择').tap()
  await filter.locator('.app-sheet').getByText('确定').tap()
  await filter.locator('.app-sheet').waitFor({ state: 'detached' })
  await filter.getByText('确定').last().tap()
  await expect.poll(() => total.innerText()).not.toBe(all)
  await phone.waitBetweenTaps()

  const car = { id: 1, name: '已调价的车', suggestedSellingPrice: '9.8' }
  await phone.postToStandIn('standin/failures', {
    'erp-manage-vehicle/share/getShareVehicleInfo': { code: '00000', data: [car] },
  })
  await list.getByText('分享列表').tap()
  const share = phone.screen('manageCar/carShare/carShareList')
  await expect.poll(() => share.locator('.program-picture').textContent()).toBe('已调价的车9.8万')
  await expect
    .poll(() => share.getByLabel('分享标题').inputValue())
    .toBe(`为您精选${await total.innerText()}台好车`)
  // What could not be copied is not reported.
  await phone.page.evaluate(() => {
    const { hostAnswers } = window as unknown as { hostAnswers: object }
    const get = () => Promise.reject(new Error('refused'))
    Object.defineProperty(hostAnswers, 'copyText', { get, configurable: true })
  })
  await share.getByText('复制链接').tap()
  await phone.page.getByText('复制失败，请重试').waitFor()
  await phone.page.evaluate(() => {
    const { hostAnswers } = window as unknown as { hostAnswers: object }
    Object.defineProperty(hostAnswers, 'copyText', { value: null })
  })
  await phone.waitBetweenTaps()
  await share.getByText('复制链接').tap()
  await expect.poll(() => of('shareSucceed')).toHaveLength(1)
  const [{ path, shareId }] = of('shareSucceed') as [Record<string, unknown>]
  expect(path).toBe('fz')
  expect((await given('copyText')).at(-1)!.text).toContain(`=${shareId}`)
})

test.each([
  ['manageCar/carList/carList', stock],
  ['manageShareStock/shareStockList/shareStockList', ''],
])('%s shares no empty card if its cars are no longer available', async (listRoute, query) => {
  const phone = await openPhone(`/${listRoute}${query}`)
  const { given } = await watch(phone)
  const list = phone.screen(listRoute)
  await list.locator('.record-card').first().waitFor()
  await phone.postToStandIn('standin/failures', {
    'erp-manage-vehicle/share/getShareVehicleInfo': { code: '00000', data: [] },
  })
  await list.getByLabel('新增').tap()
  await list.getByText('分享列表').last().tap()
  const share = phone.screen('manageCar/carShare/carShareList')
  await share.getByText('微信小程序', { exact: true }).tap()
  await phone.waitBetweenTaps()
  await share.getByRole('button', { name: '微信', exact: true }).tap()
  await phone.page.getByText('暂无可分享的车辆').waitFor()
  expect(await given('share')).toEqual([])
})

test('who has no view of the stock finds nothing to share, and no failure', async () => {
  const { screen } = await openPhone(`/${chooserRoute}?typeCode=stock_manage`)
  await screen(chooserRoute).getByText('没有更多内容').waitFor()
})
