import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast, type Phone } from './phone'

useBrowser()

const stock = '?status=1&typeCode=stock_manage'
const chooserRoute = 'manageCar/carList/carShareList'
const shareRoute = 'manageCar/carShare/carShareMulti'

/**
 * Lets all commands of the native app succeed. Returns functions that list the requests for shares and the calls of a
 * command so far.
 */
async function recordShares({ page }: Phone) {
  await page.waitForFunction(() => 'hostResults' in window)
  await page.evaluate(() => {
    const results = { share: null, saveToAlbum: null, launchApp: null, copyText: null }
    Object.assign((window as unknown as { hostResults: object }).hostResults, results)
  })
  const requests: { name: string; params: Record<string, unknown> }[] = []
  page.on('request', request => {
    const { pathname, searchParams } = new URL(request.url())
    const [, name] = /\/share\/(\w+)$/.exec(pathname) ?? []
    if (name) requests.push({ name, params: request.postDataJSON() ?? Object.fromEntries(searchParams) })
  })
  const getRequests = (name: string) =>
    requests.filter(request => request.name === name).map(({ params }) => params)
  const getHostCalls = (command: string) =>
    page.evaluate(command => {
      const { hostCalls } = window as unknown as {
        hostCalls: { name: string; options: Record<string, string> }[]
      }
      return hostCalls.filter(({ name }) => name === command).map(({ options }) => options)
    }, command)
  return { getRequests, getHostCalls }
}

/** Returns the width and height of a PNG image in a data URL. */
function getImageSize(imageUrl = ''): number[] {
  const header = Buffer.from(imageUrl.split(',')[1]!, 'base64')
  return [header.readUInt32BE(16), header.readUInt32BE(20)]
}

/** Selects the first cars of the list and opens the screen that shares them. */
async function selectAndShareCars(phone: Phone, count: number) {
  const chooser = phone.screen(chooserRoute)
  await chooser.getByRole('checkbox').nth(count).waitFor()
  for (let index = 0; index < count; index++) await chooser.getByRole('checkbox').nth(index).tap()
  await phone.waitBetweenTaps()
  await chooser.getByText('分享', { exact: true }).tap()
  return phone.screen(shareRoute)
}

test('a user shares eight cars as nine images, with the QR code in the middle, sends the QR code to a chat and opens the preview of the link', async () => {
  const phone = await openPhone(`/${chooserRoute}${stock}`)
  const { getRequests, getHostCalls } = await recordShares(phone)
  const share = await selectAndShareCars(phone, 8)
  await share.getByText('多图', { exact: true }).tap()
  await share.getByRole('button', { name: '微信', exact: true }).tap()
  await expect.poll(() => getHostCalls('share')).toHaveLength(1)

  const savedImages = (await getHostCalls('saveToAlbum')).map(({ path }) => path)
  expect(savedImages.map(getImageSize)).toEqual(Array(9).fill([500, 500]))
  expect(new Set(savedImages).size).toBe(9)
  expect((await getHostCalls('share'))[0]).toMatchObject({
    to: 'friend',
    kind: 'image',
    path: savedImages[4],
  })
  const [{ busId: shareId }] = getRequests('getQrCode').filter(({ busType }) => busType === 4) as [
    { busId: number },
  ]
  expect(getRequests('shareSucceed')).toEqual([{ path: 'wx', shareId, templateId: 0, templateType: 1 }])

  await share.getByText('H5链接', { exact: true }).tap()
  await phone.waitBetweenTaps()
  await share.getByText('预览列表').tap()
  await phone.page.frameLocator('iframe').getByPlaceholder('您的称呼').waitFor()
})

test('a user shares three cars on the poster of a topic several times, and each poster gets a share record of its own', async () => {
  const phone = await openPhone(`/${chooserRoute}${stock}`)
  const { getRequests, getHostCalls } = await recordShares(phone)
  const share = await selectAndShareCars(phone, 3)
  await share.getByText('专题推车', { exact: true }).tap()
  await share.locator('li', { hasText: '低里程精选' }).getByRole('button').tap()
  for (const count of [1, 2]) {
    await phone.waitBetweenTaps()
    await share.getByRole('button', { name: '朋友圈' }).tap()
    await expect.poll(() => getHostCalls('share')).toHaveLength(count)
    await expect
      .poll(() => getRequests('getQrCode').filter(({ busType }) => busType === 5))
      .toHaveLength(count + 1)
  }
  const posters = (await getHostCalls('share')).map(({ path }) => path)
  expect(posters.map(getImageSize)).toEqual([750, 750].map(width => [width, 1333]))
  expect(posters[0]).not.toBe(posters[1])
  expect(await getHostCalls('saveToAlbum')).toEqual([])
  const codeRequests = getRequests('getQrCode').filter(({ busType }) => busType === 5)
  expect(getRequests('shareSucceed').map(({ shareId }) => shareId)).toEqual(
    codeRequests.slice(0, 2).map(request => request.busId),
  )
  expect(getRequests('shareSucceed')[0]).toMatchObject({ path: 'wxpyq', templateType: 2 })

  // If no new share record can be created, the poster keeps the QR code that the user has chosen.
  await phone.postToStandIn('standin/failures', { 'erp-manage-vehicle/share/getMore': { code: 'A0400' } })
  await phone.waitBetweenTaps()
  await share.getByText('更换小程序码').locator('visible=true').tap()
  await phone.page.getByText('抖音小程序码').tap()
  await phone.page.getByText('确定更换').tap()
  for (const count of [3, 4]) {
    await phone.waitBetweenTaps()
    await share.getByRole('button', { name: '朋友圈' }).tap()
    await expect.poll(() => getHostCalls('share')).toHaveLength(count)
    await waitForToast(phone.page, '服务异常')
    await phone.page.getByText('服务异常').waitFor({ state: 'hidden' })
  }
  const [secondPoster, thirdPoster, fourthPoster] = (await getHostCalls('share'))
    .slice(1)
    .map(({ path }) => path)
  expect(thirdPoster).not.toBe(secondPoster)
  expect(fourthPoster).toBe(thirdPoster)
})

test('a user shares the cars of a topic, and the poster shows their current prices', async () => {
  const { screen, waitBetweenTaps, changeResponses } = await openPhone(
    '/pages/marketTemplate/marketTemplateDetail?id=49',
  )
  const topic = screen('pages/marketTemplate/marketTemplateDetail')
  await topic.getByText('选择车辆').tap()
  const chooser = screen('manageCar/carList/carShareListSelect')
  for (const index of [0, 1]) await chooser.getByRole('checkbox').nth(index).tap()
  await chooser.locator('.title-bar').getByText('确定').tap()
  await expect.poll(() => topic.locator('.topic-car').count()).toBe(2)
  await changeResponses<Record<string, unknown>[]>(/getShareVehicleInfo/, body => {
    for (const car of body.data) car.suggestedSellingPrice = '13.6'
  })
  await waitBetweenTaps()
  await topic.getByText('分享', { exact: true }).tap()
  const share = screen('manageCar/carShare/specialCarShare')
  await share.getByText('13.6万').nth(1).waitFor()
  // The phone number of the user. Customers need it to ask for the cars.
  await share.getByText('13805710001').waitFor()
})

test('a user shares a filtered list by a link, and the preview shows the current price', async () => {
  const phone = await openPhone(`/manageCar/carList/carList${stock}`)
  const { getRequests, getHostCalls } = await recordShares(phone)
  const list = phone.screen('manageCar/carList/carList')
  const carCount = list.locator('.list-head b')
  const countBefore = await carCount.innerText()
  await list.getByText('筛选').tap()
  const filter = phone.screen('manageCommon/commonFilterList/commonFilterList')
  await filter.locator('.form-row', { hasText: '大区门店' }).getByText('请选择').tap()
  await filter.locator('.app-sheet').getByText('确定').tap()
  await filter.locator('.app-sheet').waitFor({ state: 'detached' })
  await filter.getByText('确定').last().tap()
  await expect.poll(() => carCount.innerText()).not.toBe(countBefore)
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
    .toBe(`为您精选${await carCount.innerText()}台好车`)
  // A share isn't reported if the link can't be copied.
  await phone.page.evaluate(() => {
    const { hostResults } = window as unknown as { hostResults: object }
    const get = () => Promise.reject(new Error('refused'))
    Object.defineProperty(hostResults, 'copyText', { get, configurable: true })
  })
  await share.getByText('复制链接').tap()
  await waitForToast(phone.page, '复制失败，请重试')
  await phone.page.evaluate(() => {
    const { hostResults } = window as unknown as { hostResults: object }
    Object.defineProperty(hostResults, 'copyText', { value: null })
  })
  await phone.waitBetweenTaps()
  await share.getByText('复制链接').tap()
  await expect.poll(() => getRequests('shareSucceed')).toHaveLength(1)
  const [{ path, shareId }] = getRequests('shareSucceed') as [Record<string, unknown>]
  expect(path).toBe('fz')
  expect((await getHostCalls('copyText')).at(-1)!.text).toContain(`=${shareId}`)
  const carList = 6
  expect(getRequests('getQrCode')).toMatchObject([{ busId: shareId, busType: carList }])
})

test.each([
  ['manageCar/carList/carList', stock, 'getVehicleListShareInfo'],
  ['manageShareStock/shareStockList/shareStockList', '', 'getVehicleListCommonShareInfo'],
])(
  'a user of %s shares a list whose cars are no longer available, and no empty card is sent',
  async (listRoute, query, shareEndpoint) => {
    const phone = await openPhone(`/${listRoute}${query}`)
    const { getRequests, getHostCalls } = await recordShares(phone)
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
    await waitForToast(phone.page, '暂无可分享的车辆')
    expect(await getHostCalls('share')).toEqual([])
    expect(getRequests(shareEndpoint)).toHaveLength(1)
  },
)

test('a user without a view of the stock sees an empty list of cars to share, and no error', async () => {
  const { screen } = await openPhone(`/${chooserRoute}?typeCode=stock_manage`)
  await screen(chooserRoute).getByText('没有更多内容').waitFor()
})
