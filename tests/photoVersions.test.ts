import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

const detailRoute = 'manageCar/carDetail/carDetail'
const uploadRoute = 'manageCommon/commonImgUpload/commonCarImgUpload'
const coverRoute = 'manageOther/manageBlockLicensePlateCarImg/manageBlockLicensePlateCarImg'

test('a user sorts the photos of a car and blurs their backgrounds, and all photos keep their original if one fails', async () => {
  const phone = await openPhone('/manageCar/carAdd/carAdd?id=5')
  const { page, screen, waitBetweenTaps, postToStandIn } = phone
  await screen('manageCar/carAdd/carAdd').getByText('车辆视频/照片').tap()
  const upload = screen(uploadRoute)
  const getPhoto = (name: string) => upload.getByRole('button', { name, exact: true }).locator('img')
  const getPhotoUrl = (name: string) => getPhoto(name).getAttribute('src')
  await getPhoto('正前方').waitFor()
  await waitBetweenTaps()

  await upload.getByText('照片排序').tap()
  const sortScreen = screen('manageCommon/commonImgUpload/commonCarImgSort')
  const slots = sortScreen.locator('#sort li')
  await slots.first().waitFor()
  await waitBetweenTaps()
  const getCenter = async (element: Locator) => {
    const { x, y, width, height } = (await element.boundingBox())!
    return [x + width / 2, y + height / 2] as const
  }
  /** Moves the first photo to the third slot. Returns the name of the photo that is there now. */
  const dragFirstToThird = async () => {
    const [from, to] = [await getCenter(slots.getByAltText('左前45度')), await getCenter(slots.nth(2))]
    await page.mouse.move(...from)
    await page.mouse.down()
    await page.mouse.move(...to, { steps: 10 })
    await page.mouse.up()
    return slots.nth(2).locator('img').getAttribute('alt')
  }
  // Repeat the drag, because the library for it loads after the photos.
  await expect.poll(dragFirstToThird).toBe('左前45度')
  const sortRequest = page.waitForRequest(/fileDragRecords\/save$/)
  await sortScreen.getByText('保存').tap()
  expect((await sortRequest).postDataJSON()).toHaveLength(3)
  await expect.poll(() => getPhotoUrl('左前45度')).toContain('/front.jpg')
  expect(await getPhotoUrl('右前45度')).toContain('/left_anterior_45.jpg')
  await waitBetweenTaps()

  await upload.getByText('自动遮挡车牌').tap()
  const coverScreen = screen(coverRoute)
  await coverScreen.getByLabel('左侧').tap()
  await coverScreen.getByText('确定').tap()
  await page.locator('.modal .confirm').tap()
  await coverScreen.waitFor({ state: 'detached' })
  await waitBetweenTaps()

  // If one photo fails, none of them changes. The sheet stays open, and the user can try again with all of them.
  const blurUrl = 'erp-manage-vehicle/vehicle/blurBackground'
  await postToStandIn('standin/failures', { [blurUrl]: { code: 'A0500', msg: '服务繁忙', times: 1 } })
  await upload.getByText('背景模糊').tap()
  const blurScreen = screen('manageOther/manageBackGroundCarImg/manageBackGroundCarImg')
  await blurScreen.getByLabel('正后方').tap()
  await blurScreen.getByLabel('左侧').tap()
  await blurScreen.getByText('确定').tap()
  await waitForToast(page, '服务繁忙')
  expect(await getPhotoUrl('正后方')).not.toContain('blurred')
  await blurScreen.getByText('确定').tap()
  await blurScreen.waitFor({ state: 'detached' })
  expect(await getPhotoUrl('正后方')).toContain('blurred')
  // The license plate on this photo was covered before, and it must stay covered.
  expect(await getPhotoUrl('左侧')).toContain('platekeepout-blurred')

  // The server has already saved the blurred photos. The form must not overwrite them with the originals, although the
  // user has left the photos without saving.
  await waitBetweenTaps()
  await upload.getByLabel('返回').tap()
  await upload.waitFor({ state: 'detached' })
  await waitBetweenTaps()
  const saveRequest = page.waitForRequest(/saveVehicle$/)
  await screen('manageCar/carAdd/carAdd').locator('.title-bar').getByText('提交').tap()
  await page.locator('.modal .confirm').tap()
  const { carImgList } = (await saveRequest).postDataJSON() as {
    carImgList: { blurredBackgroundUrl?: string; coveredImgUrl?: string }[]
  }
  const editedUrls = carImgList.flatMap(photo => photo.coveredImgUrl || photo.blurredBackgroundUrl || [])
  expect(editedUrls).toEqual([expect.stringContaining('blurred'), expect.stringContaining('blurred')])
})

test('a photo that is uploaded while a user drags the last photo appears after it', async () => {
  const phone = await openPhone('/manageCar/carAdd/carAdd?id=5')
  const { page, screen } = phone
  await screen('manageCar/carAdd/carAdd').getByText('车辆视频/照片').tap()
  const upload = screen(uploadRoute)
  await upload.getByText('证件照片').tap()
  await phone.setPickedPhotos('front')
  const releaseUpload = await phone.holdRequests('**/file/upload')
  for (const name of ['添加照片', '从相册选择', '照片排序']) {
    await upload.getByRole('button', { name }).tap()
    await phone.waitBetweenTaps()
  }
  const photos = screen('manageCommon/commonImgUpload/commonCarImgSort').locator('#sort img')
  /** Drags the last photo a little and keeps holding it. Returns the number of photos. */
  const dragLastPhoto = async () => {
    // End the previous attempt.
    await page.mouse.up()
    await photos.nth(3).hover()
    await page.mouse.down()
    await photos.nth(3).hover({ position: { x: 9, y: 9 } })
    return photos.count()
  }
  // Repeat the drag, because the library for it loads after the photos. During a drag there are five photos instead of
  // four, because the library adds a copy of the dragged one.
  await expect.poll(dragLastPhoto).toBe(5)
  releaseUpload()
  await expect.poll(() => photos.count()).toBe(6)
  await page.mouse.up()
  // The dragged photo is still the fourth one.
  expect(await photos.nth(3).getAttribute('alt')).toBe('保险单据')
})

test('a user covers the license plate with a template and returns to the car, which shows the new photo', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone(`/${detailRoute}?id=5`)
  const coverTemplates = [1, 2].map(id => ({ id, previewImageUrl: `/standin/picture/template${id}.png` }))
  await page.route('**/plateCover/templates/list*', route =>
    route.fulfill({ json: { code: '00000', data: coverTemplates } }),
  )
  const detail = screen(detailRoute)
  await detail.getByText('更多', { exact: true }).tap()
  await detail.getByText('遮挡车牌').tap()
  const templates = screen('manageOther/manageBlockLicensePlateTemplate/manageBlockLicensePlateTemplate')
  await templates.getByText('选它').last().tap()
  const coverScreen = screen(coverRoute)
  await coverScreen.getByLabel('正前方').tap()
  const coverRequest = page.waitForRequest(/vehicle\/plateCover$/)
  await coverScreen.getByText('确定').tap()
  expect((await coverRequest).postDataJSON()).toMatchObject({
    coverTemplateId: 2,
    coverImgUrl: '/standin/picture/template2.png',
    imgList: [{ code: 'front' }],
  })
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
