import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

const detailRoute = 'manageCar/carDetail/carDetail'
const uploadRoute = 'manageCommon/commonImgUpload/commonCarImgUpload'

test('pictures change places, and are blurred all together or not at all', async () => {
  const phone = await openPhone('/manageCar/carAdd/carAdd?id=5')
  const { page, screen, waitBetweenTaps, postToStandIn } = phone
  await screen('manageCar/carAdd/carAdd').getByText('车辆视频/照片').tap()
  const upload = screen(uploadRoute)
  const picture = (name: string) => upload.getByRole('button', { name, exact: true }).locator('img')
  const address = (name: string) => picture(name).getAttribute('src')
  await picture('正前方').waitFor()
  await waitBetweenTaps()

  await upload.getByText('照片排序').tap()
  const sort = screen('manageCommon/commonImgUpload/commonCarImgSort')
  const cells = sort.locator('#sort li')
  await cells.first().waitFor()
  await waitBetweenTaps()
  const middle = async (of: Locator) => {
    const { x, y, width, height } = (await of.boundingBox())!
    return [x + width / 2, y + height / 2] as const
  }
  // It can be dragged only when the library has arrived.
  const drag = async () => {
    const [from, to] = [await middle(cells.getByAltText('左前45度')), await middle(cells.nth(2))]
    await page.mouse.move(...from)
    await page.mouse.down()
    await page.mouse.move(...to, { steps: 10 })
    await page.mouse.up()
    return cells.nth(2).locator('img').getAttribute('alt')
  }
  await expect.poll(drag).toBe('左前45度')
  const recorded = page.waitForRequest(/fileDragRecords\/save$/)
  await sort.getByText('保存').tap()
  expect((await recorded).postDataJSON()).toHaveLength(3)
  await expect.poll(() => address('左前45度')).toContain('/front.jpg')
  expect(await address('右前45度')).toContain('/left_anterior_45.jpg')
  await waitBetweenTaps()

  // One that fails keeps the sheet open, with all of them to be sent again.
  const path = 'erp-manage-vehicle/vehicle/blurBackground'
  await postToStandIn('standin/failures', { [path]: { code: 'A0500', msg: '服务繁忙', times: 1 } })
  await upload.getByText('背景模糊').tap()
  const blur = screen('manageOther/manageBackGroundCarImg/manageBackGroundCarImg')
  await blur.getByLabel('正后方').tap()
  await blur.getByLabel('左侧').tap()
  await blur.getByText('确定').tap()
  await page.getByText('服务繁忙').waitFor()
  expect(await address('正后方')).not.toContain('blurred')
  await blur.getByText('确定').tap()
  await blur.waitFor({ state: 'detached' })
  expect(await address('正后方')).toContain('blurred')
  expect(await address('左侧')).toContain('blurred')

  // The car has them already: its form must not send the old ones back, though the photos were not saved.
  await waitBetweenTaps()
  await upload.getByLabel('返回').tap()
  await upload.waitFor({ state: 'detached' })
  await waitBetweenTaps()
  const saved = page.waitForRequest(/saveVehicle$/)
  await screen('manageCar/carAdd/carAdd').locator('.title-bar').getByText('提交').tap()
  await page.locator('.modal .confirm').tap()
  const { carImgList } = (await saved).postDataJSON() as { carImgList: { blurredBackgroundUrl?: string }[] }
  expect(carImgList.filter(photo => photo.blurredBackgroundUrl?.includes('blurred'))).toHaveLength(2)
})

test('plates are covered with a chosen template, and the sheet goes back to where it was asked for', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone(`/${detailRoute}?id=5`)
  const data = [1, 2].map(id => ({ id, previewImageUrl: `/standin/picture/template${id}.png` }))
  await page.route('**/plateCover/templates/list*', route => route.fulfill({ json: { code: '00000', data } }))
  const detail = screen(detailRoute)
  await detail.getByText('更多', { exact: true }).tap()
  await detail.getByText('遮挡车牌').tap()
  const templates = screen('manageOther/manageBlockLicensePlateTemplate/manageBlockLicensePlateTemplate')
  await templates.getByText('选它').last().tap()
  const cover = screen('manageOther/manageBlockLicensePlateCarImg/manageBlockLicensePlateCarImg')
  await cover.getByLabel('正前方').tap()
  const sent = page.waitForRequest(/vehicle\/plateCover$/)
  await cover.getByText('确定').tap()
  expect((await sent).postDataJSON()).toMatchObject({ coverTemplateId: 2, imgList: [{ code: 'front' }] })
  await page.getByText('1张图片已遮挡车牌').waitFor()
  await page.locator('.modal .confirm').tap()
  await templates.waitFor({ state: 'detached' })
  await waitBetweenTaps()

  await detail.getByLabel('照片2', { exact: true }).tap()
  const preview = screen('manageCommon/commonImgPreview/commonImgPreview')
  await preview.getByText('2/14').waitFor()
  await expect.poll(() => preview.locator('img').nth(1).getAttribute('src')).toContain('platekeepout')
  await preview.getByText('原始图片').waitFor()
})
