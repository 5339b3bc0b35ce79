import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

const folder = 'manageCommon/commonImgUpload'

test('a user paints over a document and crops it, the original is kept, and a canceled edit changes nothing', async () => {
  const { page, screen, postToStandIn } = await openPhone('/pages/home/home', { gallery: true })
  await screen('pages/home/home').getByText('每日关注').waitFor()
  const photo = {
    id: 1,
    code: 'registration',
    typeCode: 'driving_license',
    url: '/standin/picture/paper/登记.jpg',
  }
  await page.evaluate(`(async () => {
    const screen = await runtime.openScreen('/${folder}/commonCarImgEdit')
    window.photos = [{ code: 'empty', url: '' }, ${JSON.stringify(photo)}]
    screen.emit('acceptDataProcedurePhoto', { data: window.photos, index: 0 })
  })()`)
  const getPhoto = () => page.evaluate('window.photos[1]') as Promise<{ url: string; originalUrl?: string }>
  const editScreen = screen(`${folder}/commonCarImgEdit`)
  const paintScreen = screen(`${folder}/commonCarImgEditPaint`)
  const cropScreen = screen(`${folder}/commonCarImgEditCrop`)

  // The user doesn't wait for the automatic tool: they go back and use another one.
  await postToStandIn('standin/failures', { 'erp-manage-file/file/maskImage': { silent: true } })
  await editScreen.getByText('自动涂抹').tap()
  await page.getByText('自动涂抹中').waitFor()
  await page.goBack()

  await editScreen.getByText('涂抹', { exact: true }).tap()
  await paintScreen.getByLabel('涂黑').tap()
  // The screen becomes narrower, as if the user had closed a foldable phone.
  await page.setViewportSize({ width: 320, height: 844 })
  const paintArea = paintScreen.locator('canvas')
  await expect.poll(async () => (await paintArea.boundingBox())!.width).toBe(320)
  const { x, y } = (await paintArea.boundingBox())!
  const getColor = () =>
    paintArea.evaluate((canvas: HTMLCanvasElement) => {
      const scale = canvas.width / canvas.clientWidth
      return [...canvas.getContext('2d')!.getImageData(105 * scale, 105 * scale, 1, 1).data]
    })
  const colorBefore = await getColor()
  const black = [0, 0, 0, 255]
  await page.mouse.move(x + 50, y + 100)
  await page.mouse.down()
  // A quick move over a long distance must leave no gap in the line.
  await page.mouse.move(x + 300, y + 100)
  await page.mouse.up()
  expect(await getColor()).toEqual(black)
  await paintScreen.getByLabel('撤销').tap()
  await expect.poll(getColor).toEqual(colorBefore)
  await paintScreen.getByLabel('重做').tap()
  await expect.poll(async () => Math.max(...(await getColor()).slice(0, 3))).toBeLessThan(8)
  await paintScreen.getByLabel('确定').tap()
  await expect.poll(async () => (await getPhoto()).originalUrl).toBe(photo.url)
  const paintedUrl = (await getPhoto()).url
  expect(paintedUrl).not.toBe(photo.url)

  await editScreen.getByText('裁剪').tap()
  await cropScreen.getByText('旋转90°').waitFor()
  await cropScreen.getByLabel('取消').tap()
  await editScreen.getByText('裁剪').tap()
  await cropScreen.getByText('旋转90°').tap()
  expect((await getPhoto()).url).toBe(paintedUrl)
  await cropScreen.getByLabel('确定').tap()
  await expect.poll(async () => (await getPhoto()).url).not.toBe(paintedUrl)
  expect((await getPhoto()).originalUrl).toBe(photo.url)
})

test('a user edits a document or picks a photo, and must confirm before they leave without saving', async () => {
  const { page, screen, setPickedPhotos, waitBetweenTaps } = await openPhone(
    '/manageCar/carSendOutAuction/carSendOutAuction?id=2',
  )
  const photos = screen(`${folder}/commonCarImgUpload`)
  const documentPhoto = photos.getByRole('button', { name: '行驶证正页', exact: true })
  const openPhotos = async () => {
    await waitBetweenTaps()
    await page.getByText('手续照片(对外展示)').tap()
    await documentPhoto.waitFor()
    await waitBetweenTaps()
  }
  const goBackAndCancel = async () => {
    await page.goBack()
    await page.getByText('编辑内容未保存').waitFor()
    await page.getByText('取消', { exact: true }).tap()
  }
  await openPhotos()
  await documentPhoto.tap()
  await page.getByText('自动涂抹').tap()
  await screen(`${folder}/commonCarImgEditPaintOne`).getByLabel('确定').tap()
  await waitBetweenTaps()
  await page.goBack()
  await goBackAndCancel()
  await photos.getByText('保存').tap()
  await photos.waitFor({ state: 'detached' })

  // The photos are saved in the form now, so the user can leave without a dialog. The form contains the edited version
  // of the document, because all bidders can see it.
  await openPhotos()
  expect(await documentPhoto.locator('img').getAttribute('src')).toContain('/upload/')
  await page.goBack()
  await photos.waitFor({ state: 'detached' })

  await openPhotos()
  await setPickedPhotos('front')
  await photos.getByText('一键批量上传').tap()
  await goBackAndCancel()
})

test('a user edits a photo whose data is rotated, and the saved photo looks the same as on the screen', async () => {
  const { page, screen, restart } = await openPhone()
  // The left half of this image is red, the right half blue. Its metadata says that it must be rotated by 90 degrees.
  const imageData = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 80, height: 60 })
    const context = canvas.getContext('2d')!
    context.fillStyle = 'red'
    context.fillRect(0, 0, 40, 60)
    context.fillStyle = 'blue'
    context.fillRect(40, 0, 40, 60)
    return canvas.toDataURL('image/jpeg').split(',')[1]!
  })
  const jpeg = Buffer.from(imageData, 'base64')
  const rotationMetadata = Buffer.from(
    'ffe100224578696600004d4d002a00000008000101120003000000010006000000000000',
    'hex',
  )
  const photo = Buffer.concat([jpeg.subarray(0, 2), rotationMetadata, jpeg.subarray(2)]).toString('base64')
  const openTool = (tool: string) =>
    restart(`${folder}/${tool}?url=${encodeURIComponent(`data:image/jpeg;base64,${photo}`)}`)

  /** Saves the photo. Returns the colors in its four corners, and in the middle of its upper and lower half. */
  async function saveAndReadColors(tool: string) {
    const uploadResponse = page.waitForResponse(/file\/uploadFile$/)
    await screen(`${folder}/${tool}`).getByLabel('确定').tap()
    const { data } = await (await uploadResponse).json()
    return page.evaluate(async photoUrl => {
      const context = new OffscreenCanvas(1200, 900).getContext('2d')!
      context.drawImage(await createImageBitmap(await (await fetch(photoUrl)).blob()), 0, 0)
      const getColorAt = (x: number, y: number) => {
        const [red, , blue] = context.getImageData(x, y, 1, 1).data
        if (red! < 128) return 'blue'
        if (blue! < 128) return 'red'
        return 'white'
      }
      const corners = [getColorAt(99, 99), getColorAt(1100, 99), getColorAt(1100, 800), getColorAt(99, 800)]
      return [...corners, getColorAt(600, 200), getColorAt(600, 700)].join(' ')
    }, data)
  }

  await openTool('commonCarImgEditPaint')
  await page.getByLabel('涂黑').waitFor()
  expect(await saveAndReadColors('commonCarImgEditPaint')).toBe('white white white white red blue')

  await openTool('commonCarImgEditCrop')
  await page.getByText('旋转90°').tap()
  await page.getByLabel('旋转角度').fill('-45')
  // The user moves the photo to the right, so that it no longer covers one corner of the frame.
  await page.mouse.move(150, 350)
  await page.mouse.down()
  await page.mouse.move(250, 350, { steps: 5 })
  await page.mouse.up()
  expect(await saveAndReadColors('commonCarImgEditCrop')).toBe('white red blue blue blue blue')
})

test('a user saves a video again after an error response, and the video is uploaded only once', async () => {
  const { page, screen, postToStandIn } = await openPhone(`/${folder}/commonCarVideoUpload?id=5`)
  const requestPaths: string[] = []
  page.on('request', request => requestPaths.push(new URL(request.url()).pathname))
  const countRequests = (path: string) => requestPaths.filter(sentPath => sentPath.endsWith(path)).length
  const video = screen(`${folder}/commonCarVideoUpload`)

  await video.getByText('确认上传').tap()
  await waitForToast(page, '请选择上传视频')
  await page.evaluate(() => {
    const video_local_path = URL.createObjectURL(new Blob(['video'], { type: 'video/mp4' }))
    Object.assign(window, { hostResults: { toRecordVideo: { video_local_path } } })
  })
  await video.getByLabel('拍摄视频').tap()
  await postToStandIn('standin/failures', {
    'video/api/File/CreateUploadVideo': { code: 'A0500', msg: '视频服务繁忙', times: 1 },
    'erp-manage-vehicle/CarVideo/save': { code: 'A0500', msg: '保存失败', times: 1 },
  })
  for (const errorText of ['视频服务繁忙', '保存失败']) {
    await video.getByText('确认上传').tap()
    await waitForToast(page, errorText)
  }
  await video.getByText('确认上传').tap()
  await waitForToast(page, '视频上传成功！')
  expect([countRequests('/video/upload'), countRequests('/CarVideo/save')]).toEqual([1, 2])
})

test('a user leaves the upload of a video and records another one, and only the second video is saved', async () => {
  const { page, screen, postToStandIn, waitBetweenTaps } = await openPhone(
    '/manageCar/carPutOnShelf/carPutOnShelf?id=5',
  )
  const video = screen(`${folder}/commonCarVideoUpload`)
  const savedVideoIds: string[] = []
  page.on('request', request => {
    if (request.url().endsWith('/CarVideo/save')) savedVideoIds.push(request.postDataJSON().videoId)
  })
  async function recordVideo() {
    await waitBetweenTaps()
    await page.locator('.form-row', { hasText: '车辆视频' }).getByRole('button').first().tap()
    await page.evaluate(() => {
      const video_local_path = URL.createObjectURL(new Blob(['video'], { type: 'video/mp4' }))
      Object.assign(window, { hostResults: { toRecordVideo: { video_local_path } } })
    })
    await video.getByLabel('拍摄视频').tap()
    await video.getByText('确认上传').tap()
  }
  await postToStandIn('standin/failures', { 'video/upload': { silent: true, times: 1 } })
  const uploadRequest = page.waitForRequest(/video\/upload/)
  await recordVideo()
  const canceledResponse = (await uploadRequest).response()
  await page.goBack()
  expect(await canceledResponse).toBeNull()
  await recordVideo()
  await video.waitFor({ state: 'detached' })
  expect(savedVideoIds).toHaveLength(1)
})

test("a photo is uploaded without the location where it was taken, and a photo that can't be processed isn't uploaded", async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageCustomer/customerAdd/customerAdd')
  const avatar = screen('manageCustomer/customerAdd/customerAdd').getByLabel('选择头像')
  const uploadUrls: string[] = []
  page.on('request', request => request.url().endsWith('/file/upload') && uploadUrls.push(request.url()))
  async function pickPhoto(photo: string) {
    await waitBetweenTaps()
    await page.evaluate(async photoUrl => {
      const tempFilePaths = [URL.createObjectURL(await (await fetch(photoUrl)).blob())]
      Object.assign(window, { hostResults: { pickImages: { tempFilePaths } } })
    }, photo)
    await avatar.tap()
    await page.getByText('从相册选择').tap()
  }
  await pickPhoto('data:image/jpeg,unreadable')
  await waitForToast(page, '文件处理失败，请重试')
  expect(uploadUrls).toEqual([])

  // This photo has such a low quality that processing makes it larger. The app must still not upload the original.
  const lowQualityPhoto = await page.screenshot({ type: 'jpeg', quality: 1 })
  const locationMetadata = Buffer.from('Exif\0\0GPS 30.25 120.17')
  const header = Buffer.from([0xff, 0xd8, 0xff, 0xe1, 0, locationMetadata.length + 2])
  const photo = Buffer.concat([header, locationMetadata, lowQualityPhoto.subarray(2)])
  await pickPhoto(`data:image/jpeg;base64,${photo.toString('base64')}`)
  const photoUrl = (await avatar.locator('img').getAttribute('src'))!
  const uploadedPhoto = await (await page.request.get(new URL(photoUrl, page.url()).href)).body()
  expect(uploadedPhoto.length).toBeGreaterThan(photo.length)
  expect(uploadedPhoto.includes('GPS')).toBe(false)
})
