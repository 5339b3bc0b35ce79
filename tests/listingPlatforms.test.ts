import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

const folder = 'manageThirdSync'
const detail = `${folder}/manageThirdSyncDetail/manageThirdSyncDetail`
const form = `${folder}/manageThirdSyncPutOn/manageThirdSyncPutOn`
const chooser = `${folder}/manageThirdSyncPlatform/manageThirdSyncPlatform`

test('a car is published on two platforms once, although the answer got lost, and taken off one', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone(
    `${folder}/manageThirdSyncList/manageThirdSyncList`,
  )
  await page.locator('.record-card').first().tap()
  await waitBetweenTaps()
  await screen(detail).getByText('上架', { exact: true }).tap()

  const listing = screen(form)
  await waitBetweenTaps()
  await listing.getByText('同步', { exact: true }).tap()
  await listing.getByText('请填写车辆描述').waitFor()
  const choices = {
    ...{ 用途: '家用', 在库状态: '在售', 登记证: '丢失', 购车发票: '齐全', 保养记录: '无定期保养' },
    ...{ 收购方式: '全款', 车辆来源: '收购', 外观成色: '较新', 车辆状况: '无事故', 内饰颜色: '深色' },
    ...{ 内饰状况: '完好', 是否含过户费: '否' },
  }
  for (const [label, choice] of Object.entries(choices)) {
    await listing.locator('.form-row', { hasText: label }).getByText('请选择', { exact: true }).tap()
    await page.locator('.app-sheet').getByText(choice, { exact: true }).tap()
    await page.locator('.app-sheet').waitFor({ state: 'hidden' })
  }
  await listing.getByLabel('车辆描述').fill('一手车，车况精品')

  const sent: unknown[] = []
  await page.route('**/vehiclePublishPlatform/putOn', async route => {
    sent.push(route.request().postDataJSON())
    await route.fetch()
    await route.abort()
  })
  await listing.getByText('同步', { exact: true }).tap()
  // Later ones first: the service hears of them in its own order.
  await screen(chooser).getByText('同城二手车').tap()
  await screen(chooser).getByText('汽车之家').tap()
  await screen(chooser).getByText('确定', { exact: true }).tap()
  const question = page.getByText('是否确定同步？')
  await question.waitFor()
  await page.getByRole('alertdialog').getByText('确定', { exact: true }).tap()
  await expect.poll(() => sent.length).toBe(1)
  expect(sent[0]).toMatchObject({
    publishPlatFormList: [{ platformName: '汽车之家' }, { platformName: '同城二手车' }],
    qczjPublishParam: { registration: 0, keepState: 0, buyFrom: 0, isContainFee: 0, csid: 115 },
  })
  await question.waitFor({ state: 'detached' })
  await waitBetweenTaps()
  // The chooser tells what has arrived, and offers it no more.
  await listing.getByText('同步', { exact: true }).tap()
  await screen(chooser).getByText('同城二手车').waitFor()
  expect(
    await screen(chooser)
      .getByRole('checkbox', { name: /汽车之家|同城二手车/, disabled: false })
      .count(),
  ).toBe(0)
  await page.goBack()
  await page.goBack()
  await listing.waitFor({ state: 'detached' })
  expect(sent).toHaveLength(1)

  await screen(detail).getByText('已上架', { exact: true }).first().waitFor()
  await screen(detail).getByText('无定期保养').waitFor()
  await waitBetweenTaps()
  // Taken off, too, though the answer got lost: the car says so all the same.
  await page.route('**/vehiclePublishPlatform/putOff', async route => {
    await route.fetch()
    await route.abort()
  })
  await screen(detail).getByText('下架', { exact: true }).tap()
  await screen(chooser).getByText('汽车之家').tap()
  await screen(chooser).getByText('确定', { exact: true }).tap()
  await page.getByText('是否确定下架？').waitFor()
  await page.getByRole('alertdialog').getByText('确定', { exact: true }).tap()
  await screen(detail).getByText('下架时间').waitFor()
})
