import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast, type Phone } from './phone'

useBrowser()

/** A command that the app has sent to the native app. */
interface HostCall {
  name: string
  options: { path: string; text: string }
}
/** Returns the options of the last call of a command of the native app. */
const getLastCall = ({ page }: Phone, name: string) =>
  page.evaluate(
    name =>
      (window as unknown as { hostCalls: HostCall[] }).hostCalls.findLast(call => call.name === name)
        ?.options,
    name,
  )

test('a user adds a photo and a QR code to their business card and shares it as an image', async () => {
  const phone = await openPhone('/pages/myBusinessCard/myBusinessCard', { user: 'sales' })
  const { page, screen, setPickedPhotos, waitBetweenTaps } = phone
  const card = screen('pages/myBusinessCard/myBusinessCard')
  await card.getByText('杭州西湖店').waitFor()
  await setPickedPhotos('front')

  await card.getByRole('button', { name: '编辑' }).tap()
  const form = screen('pages/myBusinessCard/myBusinessCardEdit')
  await form.getByLabel('职位').fill('金牌顾问')
  await form.getByLabel('头像').tap()
  await page.getByRole('button', { name: '从相册选择' }).tap()
  await expect.poll(() => form.locator('.card-avatar img').getAttribute('src')).toContain('/upload/')

  await form.getByText('未上传').last().tap()
  const qrCodes = screen('pages/myBusinessCard/myBusinessCardQRCode')
  await qrCodes.getByText('企业微信二维码').tap()
  await page.getByRole('button', { name: '从相册选择' }).tap()
  await waitForToast(page, '企业微信二维码更改成功')
  await qrCodes.getByRole('button', { name: '返回' }).tap()
  // The new QR code doesn't reset the text that the user has typed.
  await expect.poll(() => form.getByText('已上传').count()).toBe(1)
  expect(await form.getByLabel('职位').inputValue()).toBe('金牌顾问')
  await form.getByRole('button', { name: '保存' }).tap()

  await card.getByText('金牌顾问').waitFor()
  await waitBetweenTaps()
  const shareRequest = page.waitForRequest(/getShareInfo/)
  await card.getByText('分享名片').tap()
  // The QR code on the card belongs to this user (id 2) and to their business card (type 2).
  expect((await shareRequest).url()).toMatch(/businessId=2&businessType=2\b/)
  const share = screen('pages/myBusinessCard/myBusinessCardShare')
  // The phone number of the user.
  await share.getByText('13805710002').first().waitFor()
  const saveButton = share.getByText('保存图片')
  /** Saves the card to the album and returns the image. */
  async function saveImage() {
    await waitBetweenTaps()
    await saveButton.tap()
    await waitForToast(page, '图片下载成功')
    await page.getByText('图片下载成功').waitFor({ state: 'hidden' })
    return (await getLastCall(phone, 'saveToAlbum'))!.path
  }
  const imageUrl = await saveImage()
  const width = await page.evaluate(async imageUrl => {
    const image = new Image()
    image.src = imageUrl
    await image.decode()
    return image.width
  }, imageUrl)
  expect(width).toBe(750)
  // The image doesn't depend on the font size that is set on the phone.
  await page.evaluate(() => document.body.style.setProperty('-webkit-text-size-adjust', '130%'))
  expect((await saveImage()) === imageUrl).toBe(true)
})

test('a user sees who has opened their share and their rank in the store, and sharing the ranking counts as a share', async () => {
  const phone = await openPhone('/pages/operateData/myShare', { user: 'sales' })
  const { screen, page, waitBetweenTaps } = phone
  const shares = screen('pages/operateData/myShare')
  await shares
    .getByRole('button', { name: /新增\s*1/ })
    .first()
    .tap()
  const visitors = screen('pages/operateData/myShareBusinessList')
  await visitors.getByText('2个客户看过').waitFor()
  await expect.poll(() => visitors.getByText('查看商机').count()).toBe(2)
  const visitor = visitors.locator('li').first()
  const visitorName = /(\S+)\s+\d+次/.exec((await visitor.textContent())!)![1]!
  await waitBetweenTaps()
  await visitor.tap()
  const customer = screen('manageCar/carOpportunityDetail/carOpportunityDetail')
  await customer.locator('h2', { hasText: visitorName }).waitFor()
  await customer.getByRole('button', { name: '返回' }).tap()
  await visitors.getByRole('button', { name: '返回' }).tap()

  await waitBetweenTaps()
  await shares.getByText('本周分享排名').tap()
  const ranking = screen('pages/operateData/myShareRank')
  await ranking.getByRole('button', { name: '今日' }).tap()
  await ranking.getByText('杭州西湖店').waitFor()
  const ownRow = ranking.locator('li', { hasText: '周婷' })
  await expect.poll(() => ranking.locator('li').count()).toBe(3)
  const sharesBefore = Number(await ownRow.locator('b').last().textContent())

  await ranking.getByRole('button', { name: '分享' }).tap()
  // The panel stays open for a second. A second tap in this time must not count as another share.
  await screen('pages/operateData/myShareRankSharePanel')
    .getByRole('button', { name: '复制链接' })
    .evaluate((button: HTMLElement) => {
      button.click()
      setTimeout(() => button.click(), 400)
    })
  await waitForToast(page, '已复制')
  expect((await getLastCall(phone, 'copyText'))!.text).toMatch(/^\S+ {2}分享排行榜$/)
  // The panel closes by itself.
  await ranking.getByRole('button', { name: '今日' }).tap()
  await expect.poll(() => ownRow.locator('b').last().textContent()).toBe(String(sharesBefore + 1))
})
