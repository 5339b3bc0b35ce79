import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

const form = 'pages/login/loginForm'
const home = 'pages/home/home'

test('a user who forgot the password sets a new one and signs in with it', async () => {
  const { page, screen, waitBetweenTaps } = await openPhone('', { user: null })
  await screen('pages/login/login').getByText('登录', { exact: true }).tap()
  await screen(form).getByText('忘记密码').tap()

  const phone = screen('pages/login/forgetPassword')
  const next = phone.getByText('下一步')
  await phone.getByPlaceholder('请输入账号绑定的手机号').fill('1380571000')
  expect(await next.isDisabled()).toBe(true)
  await phone.getByPlaceholder('请输入账号绑定的手机号').fill('13805710002')
  await next.tap()

  const code = screen('pages/login/forgetPasswordCode')
  await code.getByText('+86 138****0002').waitFor()
  await code.getByText('获取验证码').tap()
  await code.getByText(/^5\d秒后重新发送$/).waitFor()
  await code.getByLabel('验证码第1位').tap()
  await page.keyboard.type('1234')
  await code.getByText('验证', { exact: true }).tap()

  const set = screen('pages/login/forgetPasswordSet')
  await set.getByPlaceholder('设置新密码').fill('sales-2024')
  await set.getByPlaceholder('再次输入密码').fill('sales-2025')
  await set.getByText('保存新密码').tap()
  await set.getByText('两次密码不同').waitFor()
  await set.getByPlaceholder('再次输入密码').fill('sales-2024')
  await waitBetweenTaps()
  await set.getByText('保存新密码').tap()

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

test('a dealer registers an institution with its logo and is at home in it', async () => {
  const { page, screen, setPickedPhotos, postToStandIn } = await openPhone('', { user: null })
  // The regions don't come at first.
  await postToStandIn('standin/failures', { 'erp-manage-basic/basicArea': { code: 'A0500', times: 1 } })
  await screen('pages/login/login').getByText('机构注册').tap()
  const register = screen('pages/login/register')
  const fill = async (text: string, value: string) => register.getByPlaceholder(text).fill(value)
  await fill('请输入手机号', '13912345678')
  await register.getByText('获取验证码').tap()
  await register.getByText(/秒后重新获取$/).waitFor()
  await fill('请输入验证码', '1234')
  await register.getByText('我已阅读并同意').tap()
  await register.getByRole('button', { name: '机构注册' }).tap()

  const details = screen('pages/login/registerAuthentication')
  const submit = () => details.getByText('开启驰域云平台').tap()
  await details.getByPlaceholder('请输入企业名称').fill('顺达二手车')
  await details.getByPlaceholder('输入详细地址').fill('江南大道 100 号')
  await submit()
  await details.locator('.form-failure').getByText('请选择所在区域').waitFor()
  await details.getByLabel('所在区域').tap()
  await details.getByText('确定').tap()
  await setPickedPhotos('front')
  await details.getByLabel('上传图片').tap()
  await details.getByText('从相册选择').tap()
  await details.getByLabel('查看图片').waitFor()
  await submit()

  await screen(home).getByText('账号：13912345678').waitFor()
  await expect.poll(() => page.locator('.page').count()).toBe(1)
  await screen(home).getByText('暂不修改').tap()
  await screen(home).getByText('顺达二手车').first().waitFor()
})
