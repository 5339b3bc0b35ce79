import { expect, test } from 'vitest'
import { createFormFiller } from './forms'
import { openPhone, useBrowser, waitForToast } from './phone'

useBrowser()

const form = 'pages/login/loginForm'
const home = 'pages/home/home'

test('a user who forgot their password sets a new one and signs in with it', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('', { user: null })
  await screen('pages/login/login').getByText('登录', { exact: true }).tap()
  await screen(form).getByText('忘记密码').tap()

  const phoneForm = screen('pages/login/forgetPassword')
  const nextButton = phoneForm.getByText('下一步')
  await phoneForm.getByPlaceholder('请输入账号绑定的手机号').fill('1380571000')
  expect(await nextButton.isDisabled()).toBe(true)
  await phoneForm.getByPlaceholder('请输入账号绑定的手机号').fill('13805710002')
  await nextButton.tap()

  const codeForm = screen('pages/login/forgetPasswordCode')
  await codeForm.getByText('+86 138****0002').waitFor()
  await codeForm.getByText('获取验证码').tap()
  await codeForm.getByText(/^5\d秒后重新发送$/).waitFor()
  await codeForm.getByLabel('验证码第1位').tap()
  await page.keyboard.type('1234')
  await codeForm.getByText('验证', { exact: true }).tap()

  const passwordForm = screen('pages/login/forgetPasswordSet')
  await passwordForm.getByPlaceholder('设置新密码').fill('sales-2024')
  await passwordForm.getByPlaceholder('再次输入密码').fill('sales-2025')
  await passwordForm.getByText('保存新密码').tap()
  await passwordForm.getByText('两次密码不同').waitFor()
  await passwordForm.getByPlaceholder('再次输入密码').fill('sales-2024')
  await waitBetweenTaps()
  await passwordForm.getByText('保存新密码').tap()

  await expect.poll(() => page.locator('.page').count()).toBe(2)
  await screen(form).getByPlaceholder('请输入账号').fill('sales')
  await screen(form).getByText('我已阅读并同意').tap()
  await screen(form).getByPlaceholder('请输入密码').fill('sales123')
  await screen(form).getByRole('button', { name: '登录', exact: true }).tap()
  await screen(form).getByText('我知道了').tap()
  await screen(form).getByPlaceholder('请输入密码').fill('sales-2024')
  await screen(form).getByRole('button', { name: '登录', exact: true }).tap()
  await screen(home).getByText('每日关注').waitFor()
})

test('a dealer registers an institution with its logo and is signed in to it', async () => {
  const { page, screen, setPickedPhotos, postToStandIn } = await openPhone('', { user: null })
  // The first request for the list of areas fails.
  await postToStandIn('standin/failures', { 'erp-manage-basic/basicArea': { code: 'A0500', times: 1 } })
  await screen('pages/login/login').getByText('机构注册').tap()
  const registerForm = screen('pages/login/register')
  const fillRegisterForm = async (text: string, value: string) =>
    registerForm.getByPlaceholder(text).fill(value)
  await fillRegisterForm('请输入手机号', '13912345678')
  await registerForm.getByText('获取验证码').tap()
  await registerForm.getByText(/秒后重新获取$/).waitFor()
  await fillRegisterForm('请输入验证码', '1234')
  await registerForm.getByRole('button', { name: '机构注册' }).tap()
  await waitForToast(page, '请阅读《用户协议》和《隐私政策》，并勾选')
  await registerForm.getByText('我已阅读并同意').tap()
  await registerForm.getByRole('button', { name: '机构注册' }).tap()

  const institutionForm = screen('pages/login/registerAuthentication')
  const submitInstitution = () => institutionForm.getByText('开启驰域云平台').tap()
  await institutionForm.getByPlaceholder('请输入企业名称').fill('顺达二手车')
  await institutionForm.getByPlaceholder('输入详细地址').fill('江南大道 100 号')
  await submitInstitution()
  await institutionForm.locator('.form-failure').getByText('请选择所在区域').waitFor()
  await institutionForm.getByLabel('所在区域').tap()
  await institutionForm.getByText('确定').tap()
  await setPickedPhotos('front')
  await institutionForm.getByLabel('上传图片').tap()
  await institutionForm.getByText('从相册选择').tap()
  await institutionForm.getByLabel('查看图片').waitFor()
  const registration = page.waitForRequest(/register$/)
  await submitInstitution()
  expect((await registration).postDataJSON()).toMatchObject({
    detailAddress: '江南大道 100 号',
    // 北京市东城区 is selected by default.
    provinceId: '110000',
    areaId: '110101',
    logoUrl: expect.stringContaining('/upload/'),
  })

  await screen(home).getByText('账号：13912345678').waitFor()
  await expect.poll(() => page.locator('.page').count()).toBe(1)
  await screen(home).getByText('暂不修改').tap()
  await screen(home).getByText('顺达二手车').first().waitFor()
})

test('a user changes their password and is signed out', async () => {
  const { page, screen } = await openPhone('/pages/login/changePassword', { user: 'sales' })
  const passwordForm = screen('pages/login/changePassword')
  await passwordForm.getByPlaceholder('输入旧密码').fill('sales123')
  await passwordForm.getByPlaceholder('设置新密码').fill('sales-2024')
  await passwordForm.getByPlaceholder('再次输入密码').fill('sales-2024')
  await passwordForm.getByRole('button', { name: '确定' }).tap()
  // The server rejects the new password if the old one is wrong.
  await page.locator('.modal .confirm').tap()
  await screen('pages/login/login').getByText('登录', { exact: true }).waitFor()
})

test("on a slow connection, a user can't leave their profile before the new photo is saved", async () => {
  const { page, screen, setPickedPhotos, holdRequests, waitBetweenTaps } =
    await openPhone('/pages/center/myCenter')
  await screen('pages/center/myCenter').getByText('陈立').tap()
  const profile = screen('pages/center/userInfo')
  await setPickedPhotos('front')
  const release = await holdRequests(/\/avatar$/)
  const saveRequest = page.waitForRequest(/\/avatar$/)
  await profile.getByText('头像').tap()
  await waitBetweenTaps()
  await page.getByText('从相册选择').tap()
  await saveRequest
  await page.goBack()
  await waitBetweenTaps()
  expect(await profile.isVisible()).toBe(true)
  release()
  await expect.poll(() => profile.locator('.card-avatar img').getAttribute('src')).toContain('/upload/')
})

test('a user signs in on the computer whose QR code they have scanned', async () => {
  const route = 'pages/home/scanCode/scanCodeLogin'
  const { page, screen } = await openPhone(`/${route}?code=PC-1`)
  const signInRequest = page.waitForRequest(/generateByCode/)
  await screen(route).getByRole('button', { name: '登录', exact: true }).tap()
  expect((await signInRequest).postData()).toContain('code=PC-1')
})

test('an administrator applies for the certification of their institution, and the institution shows the data', async () => {
  const route = 'pages/center/institutionalInformation/institutionalInformation'
  const { page, screen, setPickedPhotos } = await openPhone(`/${route}`)
  await screen(route).getByText('申请机构认证').tap()
  const form = screen('pages/center/enterpriseCertification')
  const { fill } = createFormFiller(form)
  await fill('机构名称', '和远汽车')
  await fill('营业执照注册号', '91330100MA27')
  await fill('法人姓名', '陈立')
  await fill('身份证号码', '330106198001011234')
  await setPickedPhotos('front')
  const photoUrls: string[] = []
  for (const slot of await form.locator('.photo-slot').all()) {
    await slot.getByRole('button').tap()
    await page.getByText('从相册选择').tap()
    const photoUrl = await slot.locator('img').getAttribute('src')
    photoUrls.push(photoUrl!.split('?')[0]!)
  }
  const [licenseUrl, frontUrl, backUrl] = photoUrls
  const application = page.waitForRequest(/certificationApply/)
  await form.getByText('提交审核').tap()
  expect((await application).postDataJSON()).toMatchObject({
    businessLicenseImgUrl: licenseUrl,
    corporationIdCardFront: frontUrl,
    corporationIdCardBack: backUrl,
  })
  await screen(route).getByText('营业执照注册号 91330100MA27').waitFor()
  await screen(route).getByText('身份证号 330106198001011234').waitFor()
})
