import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('the brand chain answers its form from any step, and stays put on the way back', async () => {
  const { page, screen } = await openPhone('/manageCar/carAdd/carAdd')
  const form = screen('manageCar/carAdd/carAdd')
  const step = (name: string) => screen(`manageCommon/commonSelectBrand/commonSelect${name}`)
  const routes = () =>
    page.locator('[data-route]:not([inert])').evaluateAll(all => all.map(it => it.getAttribute('data-route')))
  const backOnForm = () => expect.poll(routes).toEqual(['manageCar/carAdd/carAdd'])

  await form.getByText('品牌车型').waitFor()
  await form.locator('.form-row', { hasText: '品牌车型' }).getByText('请选择').tap()
  await step('Brand').getByText('奥迪').tap()
  await step('Series').getByText('A4L').tap()
  await step('Year').getByText('2024', { exact: true }).tap()
  await step('Year').getByText('下一步').tap()
  await step('Model').getByText('45 TFSI').tap()
  await step('Model').getByText('确定').tap()
  await backOnForm()

  // The choice leads to its model by itself; going back leads step by step to another series.
  await form.getByText('奥迪 A4L 2024款 45 TFSI').tap()
  await expect.poll(async () => (await routes()).length).toBe(5)
  await step('Model').getByRole('radio', { name: '45 TFSI', checked: true }).waitFor()
  for (const name of ['Year', 'Series']) {
    await page.goBack()
    // Long enough for a screen that would lead on once more.
    await page.waitForTimeout(800)
    expect((await routes()).at(-1)).toContain(name)
  }

  await step('Series').getByRole('button', { name: '其他' }).tap()
  await page.getByPlaceholder('车系').fill('A5 & Coupé')
  await page.getByPlaceholder('年款').fill('2019')
  await page.getByPlaceholder('车型').fill('改装版')
  await page.getByRole('button', { name: '确定' }).tap()
  await backOnForm()
  await form.getByText('奥迪 A5 & Coupé 2019款 改装版').waitFor()
})

test('photos come back to the form in their places, also one that failed at first and one still on its way', async () => {
  const { page, screen, postToStandIn, waitBetweenTaps, setPickedPhotos } =
    await openPhone('/manageCar/carAdd/carAdd')
  const form = screen('manageCar/carAdd/carAdd')
  const photos = screen('manageCommon/commonImgUpload/commonCarImgUpload')
  const upload = 'erp-manage-file/file/upload'
  const removable = photos.getByRole('button', { name: '删除照片' })

  await form.getByText('车辆视频/照片').tap()
  await photos.getByText('左前45度').waitFor()
  await setPickedPhotos('left_anterior_45', 'front', 'rear')
  await postToStandIn('standin/failures', { [upload]: { code: 'A0500', msg: '网络繁忙', times: 1 } })
  await waitBetweenTaps()
  await photos.getByText('一键批量上传').tap()
  await page.getByText('网络繁忙').waitFor()

  await postToStandIn('standin/failures', { [upload]: { delay: 600 } })
  await photos.getByText('上传失败').tap()
  await photos.getByText('保存').tap()
  await form.getByText('3张').waitFor()

  await form.getByText('车辆视频/照片').tap()
  await expect.poll(() => removable.count()).toBe(3)
  for (const name of ['左前45度', '正前方', '右前45度']) {
    expect(await photos.getByRole('button', { name, exact: true }).count()).toBe(1)
  }
})
