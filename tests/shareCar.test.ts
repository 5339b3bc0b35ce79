import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

/** A command that the app has sent to the native app. */
interface HostCall {
  name: string
  options: { path: string; text: string; kind: string; title: string }
}

test('a user shares a car as nine images, as a poster without its price and as a mini program, and each share is reported once', async () => {
  const { page, screen, waitBetweenTaps, waitInPage } = await openPhone('/manageCar/carDetail/carDetail?id=8')
  const reports: unknown[] = []
  page.on('request', request => {
    const { path, templateId } = request.url().endsWith('shareSucceed') ? request.postDataJSON() : {}
    if (path) reports.push([path, templateId])
  })
  const getCalls = (name: string) =>
    page.evaluate(
      command =>
        (window as unknown as { hostCalls: HostCall[] }).hostCalls
          .filter(call => call.name === command)
          .map(({ options }) => options),
      name,
    )
  const setHostResult = (name: string, value: unknown) =>
    page.evaluate(
      ([name, value]) => {
        const { hostResults } = window as unknown as { hostResults: Record<string, unknown> }
        if (value === undefined) delete hostResults[name as string]
        else hostResults[name as string] = value
      },
      [name, value] as const,
    )

  // One photo no longer exists on the server.
  await page.route(/rear\.jpg\?.*q_100/, route => route.fulfill({ status: 404 }))
  const codeRequest = page.waitForRequest('**/getQrCode')
  await page.getByRole('button', { name: '分享' }).tap()
  const singleCar = 1
  expect((await codeRequest).postDataJSON()).toMatchObject({ busType: singleCar })
  const share = screen('manageCar/carShare/carShareSingle')
  const text = share.getByLabel('文案', { exact: true })
  async function tapShareButton(name: string) {
    await waitBetweenTaps()
    await share.locator('footer').getByRole('button', { name, exact: true }).tap()
  }
  await share.getByAltText('小程序码').first().waitFor()
  await setHostResult('share', {})

  /** One of the photos can't be loaded, so the app saves none of the nine images. */
  async function saveWithMissingPhoto() {
    await tapShareButton('保存图片')
    await waitForToast(page, '有图片已失效，请更换图片')
    expect(await getCalls('saveToAlbum')).toEqual([])
    await page.unrouteAll()
  }

  /** The album takes three images and then reports an error. The next attempt continues with the fourth image. */
  async function saveAgainAfterAlbumError() {
    await page.evaluate(() => {
      const { hostResults } = window as unknown as { hostResults: object }
      let savedCount = 0
      const get = () => (++savedCount === 4 ? Promise.reject(new Error('full')) : null)
      Object.defineProperty(hostResults, 'saveToAlbum', { get, configurable: true })
    })
    await tapShareButton('保存图片')
    await waitForToast(page, '图片保存失败，请重试')
    await tapShareButton('保存图片')
    await expect.poll(() => reports).toEqual([['bc', 0]])
    // The album got eight photos and, in the middle, the QR code. The fourth image was sent twice, because the first
    // attempt to save it failed.
    const savedImages = (await getCalls('saveToAlbum')).map(({ path }) => path)
    expect(savedImages.splice(3, 1)).toEqual([savedImages[3]])
    expect(savedImages).toHaveLength(9)
    expect(savedImages.filter(image => image === savedImages[4])).toHaveLength(1)
  }

  /** The images are shared without a text. The app doesn't copy an empty text. */
  async function saveWithEmptyText() {
    const copiesBefore = (await getCalls('copyText')).length
    await text.fill('')
    expect(await share.getByText('复制文案').isDisabled()).toBe(true)
    await tapShareButton('保存图片')
    await expect.poll(() => reports.splice(1)).toEqual([['bc', 0]])
    expect(await getCalls('copyText')).toHaveLength(copiesBefore)
  }

  /** The text of the user stays until they select a poster without a price. This also hides the price in the text. */
  async function sharePosterWithoutPrice() {
    await text.fill('自己写的')
    await share.getByRole('button', { name: '拼图', exact: true }).tap()
    await share.getByText('精品车源').waitFor()
    expect(await text.inputValue()).toBe('自己写的')
    const poster = share.locator('li', { hasText: '精品车源' })
    await poster.getByText('14.???').waitFor()
    await poster.getByRole('button').tap()
    await expect.poll(() => text.inputValue()).toContain('14.???')
    // A share isn't reported if its image can't be saved. The user can try again.
    await setHostResult('startRequestPermissions', { result: 0 })
    await tapShareButton('朋友圈')
    await waitForToast(page, '图片保存失败，请重试')
    await setHostResult('startRequestPermissions', { result: 1 })
    await tapShareButton('朋友圈')
    await expect.poll(() => reports.slice(1)).toEqual([['wxpyq', 911]])
    expect((await getCalls('copyText')).at(-1)!.text).toContain('14.???')
  }

  async function shareMiniProgram() {
    await share.getByRole('button', { name: '微信小程序', exact: true }).tap()
    await tapShareButton('微信')
    await expect.poll(() => reports.slice(2)).toEqual([['wx', '']])
    expect((await getCalls('share')).map(({ kind }) => kind)).toEqual(['image', 'miniProgram'])
  }

  /** The share stops if the user leaves while the images are being saved. */
  async function leaveWhileSaving() {
    const savedBefore = (await getCalls('saveToAlbum')).length
    await page.evaluate(() => {
      const { hostResults } = window as unknown as { hostResults: object }
      const value = new Promise(resolve => addEventListener('popstate', () => setTimeout(resolve, 500)))
      Object.defineProperty(hostResults, 'saveToAlbum', { value })
    })
    await share.getByRole('button', { name: '多图', exact: true }).tap()
    await tapShareButton('微信')
    await expect.poll(async () => (await getCalls('saveToAlbum')).length).toBe(savedBefore + 1)
    await page.goBack()
    await waitInPage(1000)
    expect([reports.length, (await getCalls('launchApp')).length]).toEqual([3, 0])
  }

  await saveWithMissingPhoto()
  await saveAgainAfterAlbumError()
  await saveWithEmptyText()
  await sharePosterWithoutPrice()
  await shareMiniProgram()
  await leaveWhileSaving()
})

test('a user shares a car with its current price and without photos of documents, and the share screen closes overnight', async () => {
  const { page, screen, changeResponses } = await openPhone('/manageCar/carDetail/carDetail?id=8')
  await page.clock.install()
  const shareButton = page.getByRole('button', { name: '分享' })
  await shareButton.waitFor()
  // Another user has changed the price and added a document that shows the name of the owner.
  const documentPhoto = { imgUrl: '/standin/picture/paper/行驶证正页.jpg', isVehicleImg: false }
  await changeResponses<{ images: object[] }>(/app\/getDetails\/8/, ({ data }) =>
    Object.assign(data, { suggestedSellingPrice: '13.6', images: [documentPhoto, ...data.images] }),
  )
  await shareButton.tap()
  const share = screen('manageCar/carShare/carShareSingle')
  const text = share.getByLabel('文案', { exact: true })
  await expect.poll(() => text.inputValue()).toContain('13.6万')
  // The phone number of the user. Customers need it to ask for the car.
  expect(await text.inputValue()).toContain('13805710001')
  expect(await share.locator('li img').first().getAttribute('data-address')).toContain('left_anterior_45')

  await page.clock.fastForward('24:00:00')
  await share.waitFor({ state: 'detached' })
})
