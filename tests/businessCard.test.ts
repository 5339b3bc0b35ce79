import { expect, test } from 'vitest'
import { openPhone, useBrowser, type Phone } from './phone'

useBrowser()

interface Call {
  name: string
  options: { path: string; text: string }
}
const lastCall = ({ page }: Phone, name: string) =>
  page.evaluate(
    name => (window as unknown as { hostCalls: Call[] }).hostCalls.findLast(it => it.name === name)?.options,
    name,
  )

test('the card is edited with photo and code, and shared as a picture', async () => {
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
  const codes = screen('pages/myBusinessCard/myBusinessCardQRCode')
  await codes.getByText('企业微信二维码').tap()
  await page.getByRole('button', { name: '从相册选择' }).tap()
  await page.getByText('企业微信二维码更改成功').waitFor()
  await codes.getByRole('button', { name: '返回' }).tap()
  // The new code leaves what has been typed.
  await expect.poll(() => form.getByText('已上传').count()).toBe(1)
  expect(await form.getByLabel('职位').inputValue()).toBe('金牌顾问')
  await form.getByRole('button', { name: '保存' }).tap()

  await card.getByText('金牌顾问').waitFor()
  await waitBetweenTaps()
  await card.getByText('分享名片').tap()
  const save = screen('pages/myBusinessCard/myBusinessCardShare').getByText('保存图片')
  async function saved() {
    await waitBetweenTaps()
    await save.tap()
    await page.getByText('图片下载成功').waitFor()
    await page.getByText('图片下载成功').waitFor({ state: 'hidden' })
    return (await lastCall(phone, 'saveToAlbum'))!.path
  }
  const path = await saved()
  const width = await page.evaluate(async path => {
    const picture = new Image()
    picture.src = path
    await picture.decode()
    return picture.width
  }, path)
  expect(width).toBe(750)
  // A phone with large letters makes the same picture.
  await page.evaluate(() => document.body.style.setProperty('-webkit-text-size-adjust', '130%'))
  expect((await saved()) === path).toBe(true)
})

test('one sees who opened a share, and where one stands in the store; sharing that counts too', async () => {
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
  await visitors.getByRole('button', { name: '返回' }).tap()

  await waitBetweenTaps()
  await shares.getByText('本周分享排名').tap()
  const ranking = screen('pages/operateData/myShareRank')
  await ranking.getByRole('button', { name: '今日' }).tap()
  await ranking.getByText('杭州西湖店').waitFor()
  const own = ranking.locator('li', { hasText: '周婷' })
  await expect.poll(() => ranking.locator('li').count()).toBe(3)
  const before = Number(await own.locator('b').last().textContent())

  await ranking.getByRole('button', { name: '分享' }).tap()
  // The panel stays for a second: another tap on it is no second share.
  await screen('pages/operateData/myShareRankSharePanel')
    .getByRole('button', { name: '复制链接' })
    .evaluate((button: HTMLElement) => {
      button.click()
      setTimeout(() => button.click(), 400)
    })
  await page.getByText('已复制').waitFor()
  expect((await lastCall(phone, 'copyText'))!.text).toMatch(/^\S+ {2}分享排行榜$/)
  // The panel closes by itself.
  await ranking.getByRole('button', { name: '今日' }).tap()
  await expect.poll(() => own.locator('b').last().textContent()).toBe(String(before + 1))
})
