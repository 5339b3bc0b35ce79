import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a user creates a ticket by the VIN of a car, is warned that another store follows the same car, and finds the ticket', async () => {
  const phone = await openPhone('/manageWorkOrder/assessManage/assessManage')
  const { page, screen, waitBetweenTaps } = phone
  const savedBodies: Record<string, unknown>[] = []
  page.on('request', request => {
    if (request.url().endsWith('/v1/tickets/save')) savedBodies.push(request.postDataJSON())
  })
  const moduleHome = screen('manageWorkOrder/assessManage/assessManage')
  const openTickets = moduleHome.locator('.hub-card button', { hasText: '跟进中' })
  const getOpenTicketCount = async () => parseInt((await openTickets.locator('b').textContent())!)
  const countBefore = await getOpenTicketCount()
  await moduleHome.getByLabel('新增').tap()
  await moduleHome.getByText('新增评估工单').tap()

  const form = screen('manageWorkOrder/assessAdd/assessAdd')
  const sheet = form.locator('.app-sheet')
  const row = (label: string) => form.locator('.form-row', { hasText: label })
  const submitButton = form.locator('.title-bar').getByText('提交')

  async function uploadPhoto() {
    await phone.setPickedPhotos('left_anterior_45')
    await form.getByText('其他照片').waitFor()
    await form.locator('.photo-tiles button').first().tap()
    const photos = screen('manageCommon/commonImgUpload/commonCarImgUpload')
    await photos.getByText('左前45度').waitFor()
    await waitBetweenTaps()
    await photos.getByText('一键批量上传').tap()
    await photos.getByRole('button', { name: '删除照片' }).waitFor()
    await photos.getByText('保存').tap()
    await form.getByText('(1张)').waitFor()
  }

  /** The user scans the VIN of the wrong car and clears it. */
  async function scanAndClearWrongVin() {
    await page.evaluate(
      vin => Object.assign(window, { hostResults: { scanVin: { vin } } }),
      'LFV3A24K8P3000001',
    )
    await form.getByLabel('扫描VIN码').tap()
    await row('品牌车型').getByText('奥迪').waitFor()
    await row('VIN码').getByLabel('清除').tap()
    await row('品牌车型').getByText('请选择').waitFor()
  }

  /** The VIN matches several models. The form stays open after the user has typed it. "解析" opens the list of models. */
  async function enterVinAndSelectModel() {
    await row('VIN码').getByText('请输入').tap()
    for (const key of 'LFV3A24K8P3000002') await sheet.getByRole('button', { name: key, exact: true }).tap()
    await sheet.getByText('完成').tap()
    await row('品牌车型').getByText('为您匹配多款车型').waitFor()
    await waitBetweenTaps()
    await form.getByText('解析').tap()
    const models = screen('manageCommon/commonSelectBrand/commonSelectModel')
    await models.getByText('45 TFSI').tap()
    await models.getByText('确定').tap()
    await row('品牌车型').getByText('45 TFSI').waitFor()
  }

  async function fillInCarAndCustomer() {
    await form.getByText('未上牌', { exact: true }).tap()
    await row('注册日期').waitFor({ state: 'hidden' })
    await form.getByText('未上牌', { exact: true }).last().tap()
    await form.getByLabel('车牌号码').fill('浙a7k629')
    await row('车牌所属地').getByText('浙江省 杭州市').waitFor()
    await row('注册日期').getByText('请选择').tap()
    await sheet.getByRole('button', { name: `${new Date().getFullYear() - 1}` }).tap()
    await sheet.getByText('确定').tap()
    await form.getByLabel('表显里程').fill('36000')
    await form.getByLabel('手机号码').fill('13905712548')
    await expect.poll(() => form.getByLabel('客户姓名').inputValue()).toBe('陈静')
    for (const store of ['线索来源门店', '大区门店']) {
      await row(store).getByText('请选择').tap()
      await sheet.getByText('确定').tap()
    }
  }

  /** The user selects a follower from a store of another region, so the ticket now belongs to that store. */
  async function assignToOtherStore() {
    await row('评估跟进人').getByRole('button').tap()
    const staff = screen('manageCommon/commonDistribute/commonDistribute')
    const stores = screen('manageCommon/commonChooseStore/commonChooseStoreSingle')
    await staff.locator('.staff-store').tap()
    for (const name of ['华南大区', '广州番禺店']) await stores.getByText(name).tap()
    await waitBetweenTaps()
    await stores.getByText('确定').tap()
    await staff.locator('.row-list').getByText('广州番禺店').first().tap()
    await staff.getByText('保存').tap()
    await row('大区门店').getByText('广州番禺店').waitFor()
  }

  await uploadPhoto()
  await scanAndClearWrongVin()
  await enterVinAndSelectModel()
  await fillInCarAndCustomer()
  await assignToOtherStore()

  // Another store follows the same car. The ticket is saved only if the user confirms.
  await phone.changeResponses<boolean>('**/isExistSameVinInOtherStore*', body => (body.data = true))
  await submitButton.tap()
  await page.getByRole('button', { name: '取消创建' }).tap()
  await waitBetweenTaps()
  await submitButton.tap()
  await page.getByRole('button', { name: '继续创建' }).waitFor()
  expect(savedBodies).toHaveLength(0)
  await page.getByRole('button', { name: '继续创建' }).tap()
  await expect.poll(getOpenTicketCount).toBe(countBefore + 1)
  expect(savedBodies).toMatchObject([
    {
      vin: 'LFV3A24K8P3000002',
      plate: '浙A7K629',
      drivenDistance: '36000',
      carImgList: [{ code: 'left_anterior_45' }],
      followerId: 17,
      followerName: '梁志伟',
      sourceStoreId: 101,
      regionId: 12,
      storeId: 108,
      storeName: '广州番禺店',
      customerInfo: { phone: '13905712548', name: '陈静' },
    },
  ])

  await openTickets.tap()
  const list = screen('manageWorkOrder/assessList/assessList')
  await list.locator('.record-card').first().getByText('浙A7K629').waitFor()
  await list.getByLabel('搜索').tap()
  const search = screen('manageWorkOrder/assessSearch/assessSearch')
  await search.getByPlaceholder('车型/VIN').fill('浙A7K629')
  await search.getByRole('button', { name: '搜索' }).tap()
  await search.locator('.list-head', { hasText: '共找到 1 个工单' }).waitFor()
})
