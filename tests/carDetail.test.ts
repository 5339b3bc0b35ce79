import { expect, test } from 'vitest'
import { openPhone, useBrowser, waitForToast, type Phone } from './phone'

useBrowser()

const route = 'manageCar/carDetail/carDetail'
const stockCarId = 1
const incomingCarId = 16

const openCar = async (id: number, user = 'admin') => {
  const phone = await openPhone(`/${route}?id=${id}`, { user })
  return { ...phone, car: phone.screen(route) }
}
const getScrollTop = (car: ReturnType<Phone['screen']>) =>
  car.locator('.page-body').evaluate(body => body.scrollTop)

test('a user opens a car, sees its prices and records, and each tab loads its data once when it is first chosen', async () => {
  const { page, car, waitForResponses } = await openCar(stockCarId)
  const requestedUrls: string[] = []
  page.on('request', request => requestedUrls.push(request.url()))
  const countLogRequests = () => requestedUrls.filter(url => url.includes('vehicleOperateLog')).length

  await car.getByRole('heading', { name: '奥迪A4L 2024款' }).waitFor()
  await car.getByText('匹配客户列表').waitFor()
  expect(await getScrollTop(car)).toBe(0)

  expect(await car.getByText('采购价').count()).toBe(0)
  await car.getByText('内部价格').tap()
  await car.getByText('采购价：22.9万').waitFor()

  await car.getByText('操作日志').tap()
  await car.getByText('新增车辆').waitFor()
  await car.getByText('同款车辆').tap()
  await car.getByText(/已售\(\d/).waitFor()
  await car.getByText('操作日志').tap()
  await car.getByText('新增车辆').waitFor()
  await waitForResponses()
  expect(countLogRequests()).toBe(1)

  const ownerRequest = page.waitForRequest(`**/vehicle/${stockCarId}/customerDetails`)
  await car.getByText('查看客户信息').tap()
  await ownerRequest
})

test('a user inspects a car for an auction, and the native app receives the id and the VIN of the car', async () => {
  const { page, car } = await openCar(stockCarId)
  const vin = /VIN：(\w{17})/.exec(
    (await car
      .getByText(/VIN：\w{17}/)
      .first()
      .textContent())!,
  )![1]
  await car.getByText('竞拍检测').first().tap()
  await page.getByText('门店自检').tap()
  const getInspections = () =>
    page.evaluate(() => {
      const { hostCalls } = window as unknown as { hostCalls: { name: string; options: object }[] }
      return hostCalls.filter(({ name }) => name === 'toAuctionDetection20').map(({ options }) => options)
    })
  await expect.poll(getInspections).toMatchObject([{ businessId: stockCarId, vin }])
})

test('a user chooses the optional equipment of a car, and the car shows that it has some', async () => {
  const { car, screen, waitBetweenTaps } = await openCar(stockCarId)
  await car.locator('.form-row', { hasText: '车辆配置' }).getByRole('button').tap()
  const equipment = screen('manageCommon/commonCarParameter/commonCarParameter')
  await equipment.getByText('选装配置').tap()
  await equipment.getByText('编辑配置').tap()
  await waitBetweenTaps()
  await equipment.getByRole('checkbox').first().tap()
  await equipment.getByText('保存', { exact: true }).tap()
  await car.getByText('选装及改装配置').waitFor()
})

test('a user takes a car into stock, is offered to share it, and no longer finds it in the list of incoming cars', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('/manageCar/carList/carList?status=2')
  const list = screen('manageCar/carList/carList')
  await list.locator('article').first().waitFor()
  const countBefore = await list.locator('article').count()
  await list.locator('article').first().tap()

  const car = screen(route)
  await car.getByText('更多', { exact: true }).tap()
  await waitBetweenTaps()
  await car.getByText('入库', { exact: true }).tap()
  await page.getByText('是否确认入库？').waitFor()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.getByText('车辆入库成功！立即去微店分享').waitFor()
  await page.getByRole('button', { name: '取消' }).tap()
  await car.getByText('在库', { exact: true }).waitFor()

  await page.goBack()
  await expect.poll(() => list.locator('article').count()).toBe(countBefore - 1)
})

test('a user moves a car to another store, marks it as scrapped and undoes this, and the car shows each change', async () => {
  const { page, car, screen, waitBetweenTaps } = await openCar(stockCarId)
  async function tapMore(action: string) {
    await waitBetweenTaps()
    await car.getByText('更多', { exact: true }).tap()
    await waitBetweenTaps()
    await car.getByText(action, { exact: true }).tap()
  }
  await tapMore('快捷移库')
  const stores = screen('manageCommon/commonChooseStore/commonChooseStoreSingle')
  await stores.getByText('华南大区').tap()
  await stores.getByText('深圳宝安店').tap()
  await stores.getByText('确定').tap()
  await car.getByText('深圳宝安店').waitFor()

  await tapMore('报废设置')
  await page.getByRole('button', { name: '确定' }).tap()
  await car.getByText('已报废', { exact: true }).waitFor()
  await car.getByText('取消报废', { exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await car.getByText('已报废', { exact: true }).waitFor({ state: 'detached' })
})

test("a salesperson doesn't see the buttons that they have no permission for, or gets a message at the tap", async () => {
  const { page, car, restart, screen, waitForResponses } = await openCar(stockCarId, 'sales')
  await car.getByText('24.9万').waitFor()
  for (const text of ['更多', '编辑', '内部价格', '超期备注：', '商机']) {
    expect(await car.getByText(text, { exact: true }).count(), text).toBe(0)
  }
  await car.getByText('竞拍检测').tap()
  await waitForToast(page, '暂无权限，请联系管理员')
  await car.getByText('微信/抖音/快手微店').tap()
  await waitForToast(page, '暂无查看权限，请联系管理员')

  await restart('manageCar/carManage/carManage')
  const moduleHome = screen('manageCar/carManage/carManage')
  await moduleHome.getByText('在库', { exact: true }).waitFor()
  await waitForResponses()
  expect(await moduleHome.getByLabel('新增').count()).toBe(0)
})

test('a user reloads a car that has failed to load', async () => {
  const { page, screen, postToStandIn, restart } = await openPhone()
  await postToStandIn('standin/failures', {
    'erp-manage-vehicle/vehicle/app/getDetails': { code: 'A0500', msg: '稍后再试', times: 1 },
  })
  await restart(`${route}?id=${incomingCarId}`)
  await waitForToast(page, '稍后再试')
  const car = screen(route)
  expect(await car.getByText('车源一键同步').count()).toBe(0)
  await car.getByText('加载失败，点击重试').tap()
  await car.getByText('待入库').waitFor()
})
