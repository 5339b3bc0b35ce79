import { expect, test } from 'vitest'
import { openPhone, useBrowser } from './phone'

useBrowser()

test('a field tapped twice opens its list: the second tap neither chooses from it nor closes it', async () => {
  const { page } = await openPhone('/gallery/components/pickers', { gallery: true })
  const field = page.locator('.form-row', { hasText: '主营品牌' }).getByRole('button')
  // What the screen loads holds off taps until it is there, and one request may follow another.
  await page.waitForLoadState('networkidle')
  await field.tap({ trial: true })
  const { x, y } = (await field.boundingBox())!
  // The page's clock stands still between the taps, however slow the machine is; the list slides in by itself.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 1000)
  await page.touchscreen.tap(x + 20, y + 20)
  await page.clock.runFor(150)
  await page.waitForTimeout(500)
  await page.touchscreen.tap(x + 20, y + 20)
  await page.clock.runFor(500)
  await page.clock.resume()
  const rows = page.getByRole('checkbox')
  await expect.poll(() => rows.count()).toBeGreaterThan(1)
  expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(0)
  await page.locator('.van-overlay').tap({ position: { x: 9, y: 9 } })
  await expect.poll(() => rows.count()).toBe(0)
})

test('a double tap answers one question, not the next one too', async () => {
  const { page, screen } = await openPhone('/pages/center/setUp')
  await screen('pages/center/setUp').locator('button').first().waitFor()
  await page.evaluate(() => {
    const { hostEvent } = window as unknown as { hostEvent(name: string, push: object): void }
    for (const title of ['第一条', '第二条']) hostEvent('push_message_arrived', { title, content: title })
  })
  const question = page.getByRole('alertdialog')
  const button = question.getByText('取消')
  await button.tap({ trial: true })
  const { x, y } = (await button.boundingBox())!
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 1000)
  await page.touchscreen.tap(x + 20, y + 20)
  await page.clock.runFor(150)
  await page.touchscreen.tap(x + 20, y + 20)
  expect(await question.locator('h2').innerText()).toBe('第二条')
  await page.clock.resume()
  await button.tap()
  await question.waitFor({ state: 'detached' })
})

test('two quick taps on a photo show it once: the back key closes it, and then the screen', async () => {
  const { page, screen } = await openPhone('/manageWorkOrder/assessDetail/assessDetail?id=3')
  const car = screen('manageWorkOrder/assessCarDetail/assessCarDetail')
  await screen('manageWorkOrder/assessDetail/assessDetail').locator('img').first().tap()
  await car.getByLabel('照片1', { exact: true }).evaluate((photo: HTMLElement) => {
    photo.click()
    photo.click()
  })
  const preview = page.locator('.van-image-preview')
  await preview.waitFor()
  await page.goBack()
  await preview.waitFor({ state: 'hidden' })
  await page.goBack()
  await car.waitFor({ state: 'detached' })
})

test('a second tap on a choice does not press the button of the form below', async () => {
  const { page, screen } = await openPhone('/manageOrder/orderPaymentAdd/orderPaymentAdd?id=2')
  const form = screen('manageOrder/orderPaymentAdd/orderPaymentAdd')
  const button = (await form.getByText('保存', { exact: true }).boundingBox())!
  await form.locator('.form-row', { hasText: '付款方式' }).getByText('请选择').tap()
  const choice = page.locator('.app-sheet li').last()
  await choice.tap({ trial: true })
  const { x, y } = (await choice.boundingBox())!
  expect(y).toBeGreaterThan(button.y - 10)
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 1000)
  await page.touchscreen.tap(x + 20, y + 20)
  await page.clock.runFor(400)
  await page.locator('.app-sheet').waitFor({ state: 'detached' })
  await page.touchscreen.tap(x + 20, y + 20)
  await page.clock.resume()
  await form.getByText('保存', { exact: true }).tap({ trial: true })
  expect(await page.getByText('请选择付款类型').count()).toBe(0)
})

test('a date confirmed while its wheels still turn exists', async () => {
  const { page } = await openPhone('/gallery/components/form', { gallery: true })
  await page.clock.install({ time: new Date('2026-10-31T09:00') })
  const field = page.locator('.picker-field').first()
  await field.getByRole('button').tap()
  const months = page.locator('.van-picker-column').nth(1)
  await months.getByRole('button', { name: '10' }).waitFor()
  await page.clock.runFor(1000)
  const touch = (type: string, clientY: number) =>
    months.evaluate(
      (column, { type, clientY }) => {
        const touches = [new Touch({ identifier: 1, target: column, clientY })]
        column.dispatchEvent(new TouchEvent(type, { touches, cancelable: true, bubbles: true }))
        if (type === 'touchend') document.querySelector<HTMLElement>('.picker-confirm')!.click()
      },
      { type, clientY },
    )
  await touch('touchstart', 200)
  await touch('touchmove', 160)
  // Held for so long, the wheel turns on to the next month only.
  await page.clock.runFor(400)
  await touch('touchend', 160)
  await expect.poll(() => field.innerText()).toBe('2026-11-30')
})

test('two thumbs on the keyboard of a VIN lose no letter, and its disabled keys type none', async () => {
  const { page } = await openPhone('/gallery/components/inputs', { gallery: true })
  const field = page.locator('.picker-field').nth(1)
  await field.getByRole('button').tap()
  const key = (name: string) => page.locator('.vin-keys').getByRole('button', { name, exact: true })
  // Its round corner belongs to a key as well.
  await key('L').tap({ trial: true, position: { x: -2, y: -2 } })
  await key('L').tap()
  const touch = await page.context().newCDPSession(page)
  // The keys that are down at the same time, each touched near its edge: there a browser looks for one that answers.
  for (const names of ['S', 'SV', '', 'Q', '', '4', '']) {
    const keys = await Promise.all([...names].map(name => key(name).boundingBox()))
    await touch.send('Input.dispatchTouchEvent', {
      type: names ? 'touchStart' : 'touchEnd',
      touchPoints: keys.map((box, id) => ({ id, x: box!.x + box!.width * 0.85, y: box!.y + 26 })),
    })
  }
  await expect.poll(() => field.innerText()).toBe('LSV4')
  // A swipe back that begins on a key changes nothing.
  const { x, y } = (await key('删除').boundingBox())!
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 9, y: y + 9 }] })
  await touch.send('Input.dispatchTouchEvent', { type: 'touchCancel', touchPoints: [] })
  await key('S').tap()
  await expect.poll(() => field.innerText()).toBe('LSV4S')
  // A finger that slides to the next key types the first one; off the keyboard it takes the key back.
  for (const [name, right, up] of [
    ['A', 39, 0],
    ['1', 0, 90],
  ] as const) {
    const { x, y } = (await key(name).boundingBox())!
    const at = (right: number, up: number) => [{ x: x + 9 + right, y: y + 9 - up }]
    await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0, 0) })
    await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(right, up) })
    await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  await key('B').tap()
  await expect.poll(() => field.innerText()).toBe('LSV4SAB')
})
