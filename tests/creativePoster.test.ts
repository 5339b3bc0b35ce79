import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a user saves posters with the lunar date and their own photo, and each one is reported as a share', async () => {
  const phone = await openPhone('/pages/marketTemplate/marketTemplate', { user: 'sales' })
  const { page, screen, setPickedPhotos, changeResponses, waitBetweenTaps } = phone
  await page.clock.install({ time: '2025-07-25T09:00:00+08:00' })
  const reports: string[] = []
  page.on('request', request => {
    if (request.url().endsWith('shareSucceed')) reports.push(request.postDataJSON().path)
  })
  const posters = screen('pages/marketTemplate/marketCreativePoster')
  const poster = screen('pages/marketTemplate/marketCreativePosterDetail')
  /** Returns the size of the last image in the album, and whether it contains a photo at the expected position. */
  const inspectSavedImage = () =>
    page.evaluate(async () => {
      const { hostCalls } = window as unknown as { hostCalls: { name: string; options: { path: string } }[] }
      const image = new Image()
      image.src = hostCalls.findLast(({ name }) => name === 'saveToAlbum')!.options.path
      await image.decode()
      const context = document.createElement('canvas').getContext('2d')!
      context.drawImage(image, -375, -645)
      const hasPhoto = context.getImageData(0, 0, 1, 1).data[3] === 255
      return { width: image.width, height: image.height, hasPhoto }
    })
  async function savePoster() {
    const reportsBefore = reports.length
    await poster.getByLabel('分享').tap()
    await poster.getByText('保存图片').tap()
    await expect.poll(() => reports.length).toBe(reportsBefore + 1)
    await poster.getByText('保存图片').waitFor({ state: 'hidden' })
    return inspectSavedImage()
  }

  await page.getByText('更多').nth(2).tap()
  await posters.getByLabel('模板1', { exact: true }).tap()
  await poster.getByText('乙巳年闰六月初一').waitFor()
  expect(await savePoster()).toEqual({ width: 750, height: 1334, hasPhoto: true })
  // The poster stays open overnight and shows the new date.
  await page.clock.fastForward('24:00:00')
  await poster.getByText('乙巳年闰六月初二').waitFor()

  await page.goBack()
  // The user can also save a poster if their store has no QR code.
  await changeResponses(/getDetails\/\d+$/, body => (body.data.storeQRCode = ''))
  await posters.getByText('交车喜报').tap()
  await posters.getByLabel('模板2', { exact: true }).tap()
  await poster.getByText('点击拍照').waitFor()
  await poster.getByText('杭州西湖店').waitFor()
  expect((await savePoster()).hasPhoto).toBe(false)
  await setPickedPhotos('front')
  await waitBetweenTaps()
  await poster.getByLabel('选择图片').first().tap()
  await poster.getByText('从相册选择').tap()
  await poster.getByText('点击拍照').waitFor({ state: 'hidden' })
  expect((await savePoster()).hasPhoto).toBe(true)
  expect(reports).toEqual(['bc', 'bc', 'bc'])
})
