import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a poster carries the lunar date and the own photo, and is reported once it is in the album', async () => {
  const { page, screen, setPickedPhotos, waitBetweenTaps } = await openPhone(
    '/pages/marketTemplate/marketTemplate',
    {
      user: 'sales',
    },
  )
  await page.clock.install({ time: '2025-07-25T09:00:00+08:00' })
  const reports: string[] = []
  page.on('request', request => {
    if (request.url().endsWith('shareSucceed')) reports.push(request.postDataJSON().path)
  })
  const posters = screen('pages/marketTemplate/marketCreativePoster')
  const poster = screen('pages/marketTemplate/marketCreativePosterDetail')
  /** Size of the last picture in the album, and whether something is drawn where the photo belongs. */
  const saved = () =>
    page.evaluate(async () => {
      const { hostCalls } = window as unknown as { hostCalls: { name: string; options: { path: string } }[] }
      const picture = new Image()
      picture.src = hostCalls.findLast(({ name }) => name === 'saveToAlbum')!.options.path
      await picture.decode()
      const context = document.createElement('canvas').getContext('2d')!
      context.drawImage(picture, -375, -645)
      const isFilled = context.getImageData(0, 0, 1, 1).data[3] === 255
      return { width: picture.width, height: picture.height, isFilled }
    })
  async function save() {
    const before = reports.length
    await poster.getByLabel('分享').tap()
    await poster.getByText('保存图片').tap()
    await expect.poll(() => reports.length).toBe(before + 1)
    await poster.getByText('保存图片').waitFor({ state: 'hidden' })
    return saved()
  }

  await page.getByText('更多').nth(2).tap()
  await posters.getByLabel('模板1', { exact: true }).tap()
  await poster.getByText('乙巳年闰六月初一').waitFor()
  expect(await save()).toEqual({ width: 750, height: 1334, isFilled: true })
  // It lies open overnight.
  await page.clock.fastForward('24:00:00')
  await poster.getByText('乙巳年闰六月初二').waitFor()

  await page.goBack()
  await posters.getByText('交车喜报').tap()
  await posters.getByLabel('模板2', { exact: true }).tap()
  await poster.getByText('点击拍照').waitFor()
  expect((await save()).isFilled).toBe(false)
  await setPickedPhotos('front')
  await waitBetweenTaps()
  await poster.getByLabel('选择图片').first().tap()
  await poster.getByText('从相册选择').tap()
  await poster.getByText('点击拍照').waitFor({ state: 'hidden' })
  expect((await save()).isFilled).toBe(true)
  expect(reports).toEqual(['bc', 'bc', 'bc'])
})
