import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

const pricedCar = 2

test('transfer papers that were handed in and a car that was listed show in its detail', async () => {
  const { page, screen, picks, pause } = await openPhone(`/manageCar/carDetail/carDetail?id=${pricedCar}`)
  const car = screen('manageCar/carDetail/carDetail')
  const save = () => page.getByText('保存', { exact: true }).last().tap()
  const goToTransfer = async () => {
    await car.getByText('更多', { exact: true }).tap()
    await pause()
    await car.getByText('采购过户', { exact: true }).dispatchEvent('click')
  }

  await goToTransfer()
  const transfer = screen('manageCar/carTransferDetail/carTransferAdd')
  await transfer.getByLabel('过户费用').fill('300')
  await save()
  await transfer.getByText('请输入过户代办费用').waitFor()
  await transfer.getByLabel('过户代办费用').fill('0')
  await picks('front')
  await transfer.getByLabel('添加照片').tap()
  await page.getByText('从相册选择').tap()
  await transfer.getByLabel('查看照片').waitFor()
  await save()
  await transfer.waitFor({ state: 'detached' })
  await car.getByText('采购过户已过户').tap()
  const papers = screen('manageCar/carTransferDetail/carTransferDetail')
  await papers.getByText('300元').waitFor()
  await papers.getByText('0元', { exact: true }).waitFor()
  await papers.getByText('共1张').waitFor()
  await page.goBack()
  await pause()

  await car.getByText('微信/抖音/快手微店').tap()
  const listing = screen('manageCar/carPutOnShelf/carPutOnShelf')
  await listing.getByText('已上传0张').waitFor()
  await save()
  await page.getByText('请上传左前45度').waitFor()
  await picks(...Array<string>(11).fill('front'))
  await listing.getByLabel('批量上传').tap()
  await listing.getByText('已上传11张').waitFor()
  for (const label of ['新上架', '准新车', '一手车', '里程少', '可分期', '送保养']) {
    await listing.getByText(label, { exact: true }).tap()
  }
  await page.getByText('最多只能选中4个标签').waitFor()
  await save()
  await listing.waitFor({ state: 'detached' })
  await car.getByText('已同步').tap()
  const shop = screen('manageCar/carPutOnShelf/carPutOnShelfDetail')
  await shop.getByText('已上传11张').waitFor()
  expect(await shop.getByText('可分期').count()).toBe(1)
  expect(await shop.getByText('送保养').count()).toBe(0)
})
