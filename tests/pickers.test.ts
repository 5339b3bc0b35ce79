import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

test('a user picks a car model in four steps, goes back through them and enters another model by hand', async () => {
  const { page, screen, waitBetweenTaps, waitInPage } = await openPhone('/manageCar/carAdd/carAdd')
  const form = screen('manageCar/carAdd/carAdd')
  const getStep = (name: string) => screen(`manageCommon/commonSelectBrand/commonSelect${name}`)
  const getOpenRoutes = () =>
    page
      .locator('[data-route]:not([inert])')
      .evaluateAll(screens => screens.map(screen => screen.getAttribute('data-route')))
  const getTopRoute = async () => (await getOpenRoutes()).at(-1)
  const expectOnlyForm = () => expect.poll(getOpenRoutes).toEqual(['manageCar/carAdd/carAdd'])

  await form.getByText('品牌车型').waitFor()
  await form.locator('.form-row', { hasText: '品牌车型' }).getByText('请选择').tap()
  await getStep('Brand').getByText('奥迪').tap()
  await getStep('Series').getByText('A4L').tap()
  await getStep('Year').getByText('2024', { exact: true }).tap()
  await getStep('Year').getByText('下一步').tap()
  await getStep('Model').getByText('45 TFSI').tap()
  await getStep('Model').getByText('确定').tap()
  await expectOnlyForm()

  // The app opens all steps up to the selected model. The user can go back through them one by one.
  await form.getByText('奥迪 A4L 2024款 45 TFSI').tap()
  await expect.poll(async () => (await getOpenRoutes()).length).toBe(5)
  await getStep('Model').getByRole('radio', { name: '45 TFSI', checked: true }).waitFor()
  // For half a second after a step has opened, the app opens no other step, not even by mistake.
  await waitBetweenTaps()
  for (const name of ['Year', 'Series', 'Brand']) {
    await page.goBack()
    await expect.poll(getTopRoute).toContain(name)
    // Wait long enough to notice a screen that opens the next step again by mistake.
    await waitInPage(800)
    expect(await getTopRoute()).toContain(name)
  }

  // Another brand removes the series, year and model of the previous one, so the app waits for a choice.
  await getStep('Brand').getByText('大众').tap()
  await getStep('Series').getByText('帕萨特').waitFor()
  await waitInPage(800)
  expect(await getTopRoute()).toContain('Series')

  await getStep('Series').getByRole('button', { name: '其他' }).tap()
  await page.getByPlaceholder('车系').fill('CC & Coupé')
  await page.getByPlaceholder('年款').fill('2019')
  await page.getByPlaceholder('车型').fill('改装版')
  await page.getByRole('button', { name: '确定' }).tap()
  await expectOnlyForm()
  await form.getByText('大众 CC & Coupé 2019款 改装版').waitFor()
})

test('a user returns to the form while photos are still uploading, and finds each photo in its slot', async () => {
  const { page, screen, postToStandIn, waitBetweenTaps, setPickedPhotos } =
    await openPhone('/manageCar/carAdd/carAdd')
  const form = screen('manageCar/carAdd/carAdd')
  const photos = screen('manageCommon/commonImgUpload/commonCarImgUpload')
  const uploadUrl = 'erp-manage-file/file/upload'
  const removeButtons = photos.getByRole('button', { name: '删除照片' })

  await form.getByText('车辆视频/照片').tap()
  await photos.getByText('左前45度').waitFor()
  await setPickedPhotos('left_anterior_45', 'front', 'rear')
  await postToStandIn('standin/failures', { [uploadUrl]: { code: 'A0500', msg: '网络繁忙', times: 1 } })
  await waitBetweenTaps()
  await photos.getByText('一键批量上传').tap()
  await waitForToast(page, '网络繁忙')

  await postToStandIn('standin/failures', { [uploadUrl]: { delay: 600 } })
  await photos.getByText('上传失败').tap()
  await photos.getByText('保存').tap()
  await form.getByText('3张').waitFor()

  await form.getByText('车辆视频/照片').tap()
  await expect.poll(() => removeButtons.count()).toBe(3)
  for (const name of ['左前45度', '正前方', '右前45度']) {
    expect(await photos.getByRole('button', { name, exact: true }).count()).toBe(1)
  }
})
