import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

const folder = 'manageCommon/commonImgUpload'

test('a certificate is painted over and cut; its first version is kept and cancelling changes nothing', async () => {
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
  const photoNow = () => page.evaluate('window.photos[1]') as Promise<{ url: string; originalUrl?: string }>
  const edit = screen(`${folder}/commonCarImgEdit`)
  const paint = screen(`${folder}/commonCarImgEditPaint`)
  const crop = screen(`${folder}/commonCarImgEditCrop`)

  // Whoever does not want to wait for the service goes back, and on with something else.
  await postToStandIn('standin/failures', { 'erp-manage-file/file/maskImage': { silent: true } })
  await edit.getByText('自动涂抹').tap()
  await page.getByText('自动涂抹中').waitFor()
  await page.goBack()

  await edit.getByText('涂抹', { exact: true }).tap()
  await paint.getByLabel('涂黑').tap()
  // A fold phone is closed meanwhile.
  await page.setViewportSize({ width: 320, height: 844 })
  const { x, y } = (await paint.locator('canvas').boundingBox())!
  const colour = () =>
    paint.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
      const scale = canvas.width / canvas.clientWidth
      return [...canvas.getContext('2d')!.getImageData(105 * scale, 105 * scale, 1, 1).data]
    })
  const before = await colour()
  const black = [0, 0, 0, 255]
  await page.mouse.move(x + 50, y + 100)
  await page.mouse.down()
  // One quick move over a long way leaves no gap.
  await page.mouse.move(x + 300, y + 100)
  await page.mouse.up()
  expect(await colour()).toEqual(black)
  await paint.getByLabel('撤销').tap()
  await expect.poll(colour).toEqual(before)
  await paint.getByLabel('重做').tap()
  await expect.poll(async () => Math.max(...(await colour()).slice(0, 3))).toBeLessThan(8)
  await paint.getByLabel('确定').tap()
  await expect.poll(async () => (await photoNow()).originalUrl).toBe(photo.url)
  const painted = (await photoNow()).url
  expect(painted).not.toBe(photo.url)

  await edit.getByText('裁剪').tap()
  await crop.getByText('旋转90°').waitFor()
  await crop.getByLabel('取消').tap()
  await edit.getByText('裁剪').tap()
  await crop.getByText('旋转90°').tap()
  expect((await photoNow()).url).toBe(painted)
  await crop.getByLabel('确定').tap()
  await expect.poll(async () => (await photoNow()).url).not.toBe(painted)
  expect((await photoNow()).originalUrl).toBe(photo.url)
})

test('what was smeared on a paper, or has just been chosen, is not left without a question', async () => {
  const { page, screen, setPickedPhotos, waitBetweenTaps } = await openPhone(
    '/manageCar/carSendOutAuction/carSendOutAuction?id=2',
  )
  const photos = screen(`${folder}/commonCarImgUpload`)
  const paper = photos.getByRole('button', { name: '行驶证正页', exact: true })
  const open = async () => {
    await waitBetweenTaps()
    await page.getByText('手续照片(对外展示)').tap()
    await paper.waitFor()
    await waitBetweenTaps()
  }
  const stay = async () => {
    await page.goBack()
    await page.getByText('编辑内容未保存').waitFor()
    await page.getByText('取消', { exact: true }).tap()
  }
  await open()
  await paper.tap()
  await page.getByText('自动涂抹').tap()
  await screen(`${folder}/commonCarImgEditPaintOne`).getByLabel('确定').tap()
  await waitBetweenTaps()
  await page.goBack()
  await stay()
  await photos.getByText('保存').tap()
  await photos.waitFor({ state: 'detached' })

  // The form knows it now.
  await open()
  await page.goBack()
  await photos.waitFor({ state: 'detached' })

  await open()
  await setPickedPhotos('front')
  await photos.getByText('一键批量上传').tap()
  await stay()
})

test('what is stored of a photo taken upright is what the screen showed', async () => {
  const { page, screen, restart } = await openPhone()
  // Half red, half blue, it lies on its side and says so.
  const lying = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 80, height: 60 })
    const context = canvas.getContext('2d')!
    context.fillStyle = 'red'
    context.fillRect(0, 0, 40, 60)
    context.fillStyle = 'blue'
    context.fillRect(40, 0, 40, 60)
    return canvas.toDataURL('image/jpeg').split(',')[1]!
  })
  const jpeg = Buffer.from(lying, 'base64')
  const turned = Buffer.from(
    'ffe100224578696600004d4d002a00000008000101120003000000010006000000000000',
    'hex',
  )
  const photo = Buffer.concat([jpeg.subarray(0, 2), turned, jpeg.subarray(2)]).toString('base64')
  const open = (tool: string) =>
    restart(`${folder}/${tool}?url=${encodeURIComponent(`data:image/jpeg;base64,${photo}`)}`)

  /** The colours in the four corners, and in the middle above and below. */
  async function stored(tool: string) {
    const answer = page.waitForResponse(/file\/uploadFile$/)
    await screen(`${folder}/${tool}`).getByLabel('确定').tap()
    const { data } = await (await answer).json()
    return page.evaluate(async address => {
      const context = new OffscreenCanvas(1200, 900).getContext('2d')!
      context.drawImage(await createImageBitmap(await (await fetch(address)).blob()), 0, 0)
      const colourAt = (x: number, y: number) => {
        const [red, , blue] = context.getImageData(x, y, 1, 1).data
        return red! < 128 ? 'blue' : blue! < 128 ? 'red' : 'white'
      }
      const corners = [colourAt(99, 99), colourAt(1100, 99), colourAt(1100, 800), colourAt(99, 800)]
      return [...corners, colourAt(600, 200), colourAt(600, 700)].join(' ')
    }, data)
  }

  await open('commonCarImgEditPaint')
  await page.getByLabel('涂黑').waitFor()
  expect(await stored('commonCarImgEditPaint')).toBe('white white white white red blue')

  await open('commonCarImgEditCrop')
  await page.getByText('旋转90°').tap()
  await page.getByLabel('旋转角度').fill('-45')
  // Moved to the right, it leaves a corner of the frame empty.
  await page.mouse.move(150, 350)
  await page.mouse.down()
  await page.mouse.move(250, 350, { steps: 5 })
  await page.mouse.up()
  expect(await stored('commonCarImgEditCrop')).toBe('white red blue blue blue blue')
})

test('a video whose save was refused is saved by the next tap without being sent again', async () => {
  const { page, screen, postToStandIn } = await openPhone(`/${folder}/commonCarVideoUpload?id=5`)
  const sent: string[] = []
  page.on('request', request => sent.push(new URL(request.url()).pathname))
  const count = (path: string) => sent.filter(it => it.endsWith(path)).length
  const video = screen(`${folder}/commonCarVideoUpload`)

  await video.getByText('确认上传').tap()
  await page.getByText('请选择上传视频').waitFor()
  await page.evaluate(() => {
    const video_local_path = URL.createObjectURL(new Blob(['video'], { type: 'video/mp4' }))
    Object.assign(window, { hostAnswers: { toRecordVideo: { video_local_path } } })
  })
  await video.getByLabel('拍摄视频').tap()
  await postToStandIn('standin/failures', {
    'video/api/File/CreateUploadVideo': { code: 'A0500', msg: '视频服务繁忙', times: 1 },
    'erp-manage-vehicle/CarVideo/save': { code: 'A0500', msg: '保存失败', times: 1 },
  })
  for (const refusal of ['视频服务繁忙', '保存失败']) {
    await video.getByText('确认上传').tap()
    await page.getByText(refusal).waitFor()
  }
  await video.getByText('确认上传').tap()
  await page.getByText('视频上传成功！').waitFor()
  expect([count('/video/upload'), count('/CarVideo/save')]).toEqual([1, 2])
})

test('a video that was left neither arrives nor replaces the one that was recorded after it', async () => {
  const { page, screen, postToStandIn, waitBetweenTaps } = await openPhone(
    '/manageCar/carPutOnShelf/carPutOnShelf?id=5',
  )
  const video = screen(`${folder}/commonCarVideoUpload`)
  const saved: string[] = []
  page.on('request', it => it.url().endsWith('/CarVideo/save') && saved.push(it.postDataJSON().videoId))
  async function upload() {
    await waitBetweenTaps()
    await page.locator('.form-row', { hasText: '车辆视频' }).getByRole('button').first().tap()
    await page.evaluate(() => {
      const video_local_path = URL.createObjectURL(new Blob(['video'], { type: 'video/mp4' }))
      Object.assign(window, { hostAnswers: { toRecordVideo: { video_local_path } } })
    })
    await video.getByLabel('拍摄视频').tap()
    await video.getByText('确认上传').tap()
  }
  await postToStandIn('standin/failures', { 'video/upload': { silent: true, times: 1 } })
  const sent = page.waitForRequest(/video\/upload/)
  await upload()
  const isLeft = (await sent).response()
  await page.goBack()
  expect(await isLeft).toBeNull()
  await upload()
  await video.waitFor({ state: 'detached' })
  expect(saved).toHaveLength(1)
})

test('a photo leaves without the place where it was taken, or not at all', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageCustomer/customerAdd/customerAdd')
  const avatar = screen('manageCustomer/customerAdd/customerAdd').getByLabel('选择头像')
  const sent: string[] = []
  page.on('request', request => request.url().endsWith('/file/upload') && sent.push(request.url()))
  async function pick(photo: string) {
    await waitBetweenTaps()
    await page.evaluate(async address => {
      const tempFilePaths = [URL.createObjectURL(await (await fetch(address)).blob())]
      Object.assign(window, { hostAnswers: { pickImages: { tempFilePaths } } })
    }, photo)
    await avatar.tap()
    await page.getByText('从相册选择').tap()
  }
  await pick('data:image/jpeg,unreadable')
  await page.getByText('文件处理失败，请重试').waitFor()
  expect(sent).toEqual([])

  // So rough already that it becomes larger.
  const rough = await page.screenshot({ type: 'jpeg', quality: 1 })
  const place = Buffer.from('Exif\0\0GPS 30.25 120.17')
  const head = Buffer.from([0xff, 0xd8, 0xff, 0xe1, 0, place.length + 2])
  const photo = Buffer.concat([head, place, rough.subarray(2)])
  await pick(`data:image/jpeg;base64,${photo.toString('base64')}`)
  const address = (await avatar.locator('img').getAttribute('src'))!
  const arrived = await (await page.request.get(new URL(address, page.url()).href)).body()
  expect(arrived.length).toBeGreaterThan(photo.length)
  expect(arrived.includes('GPS')).toBe(false)
})
