import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { fillInPayment, createFormFiller } from './forms'
import { openPhone, useBrowser } from './phone'

useBrowser()

/**
 * Opens a phone for a test that goes through many screens. `tap`, `back` and the functions that fill in forms always
 * use the screen on top.
 */
async function openPhoneOf(user: string, route: string, world?: string) {
  const phone = await openPhone(`/${route}`, { user, world, reducedMotion: true })
  const top = phone.page.locator('[data-route]').last()
  /** Taps a text or an element as soon as the app accepts another tap. */
  const tap = async (target: string | Locator) => {
    await phone.waitBetweenTaps()
    await phone.waitForResponses()
    await (typeof target === 'string' ? top.getByText(target, { exact: true }).last() : target).tap()
  }
  const back = async (screenCount = 1) => {
    for (let count = 0; count < screenCount; count++) await tap(top.getByLabel('返回'))
  }
  const confirm = () => phone.page.getByText('确定', { exact: true }).last().tap()
  return { ...phone, top, tap, back, confirm, ...createFormFiller(top) }
}

test('three users buy, price, share, sell and hand over a car, and all screens show the same amounts', async () => {
  const clerk = await openPhoneOf('fangyuqing', 'manageClue/clueManage/clueManage')
  const { page, world, top, tap, fill, choose, confirm } = clerk
  const manager = await openPhoneOf('shenguoqiang', 'manageApproval/approvalManage/approvalManage', world)
  const accountant = await openPhoneOf('caoxuemei', 'manageFinance/financeManage/financeManage', world)

  /** Returns the indicators of the institution by name, for example the total of all purchases. */
  const loadIndicators = async () => {
    const director = await openPhoneOf('admin', 'pages/operateData/allIndicators', world)
    await director.top.getByText('采购金额(万)').waitFor()
    const rows = await director.top.locator('dl > div').allInnerTexts()
    await director.page.close()
    return Object.fromEntries(rows.map(row => row.split(/\s+/)))
  }
  const indicatorsBefore = await loadIndicators()

  const openFirstRecord = async (view: string | Locator) => {
    await tap(view)
    await tap(top.locator('.record-card').first())
  }
  const tapMore = async (action: string) => {
    await tap('更多')
    await top.locator('.app-sheet').getByText(action, { exact: true }).tap()
  }
  const applyForApproval = async (application: string) => {
    await tap(application)
    await top.locator('textarea').fill('价格已谈妥')
    await tap('提交')
    await confirm()
    await top.locator('textarea').waitFor({ state: 'detached' })
  }
  const approve = async (kind: string) => {
    await manager.tap(kind)
    await manager.tap(manager.top.locator('.record-card').first())
    await manager.tap('去审核')
    await manager.tap('核准')
    await manager.confirm()
    await manager.top.getByText('审批详情').first().waitFor()
    await manager.back(2)
  }

  /** The clerk adds a purchase lead and follows it up, which turns it into a ticket. */
  async function addPurchaseLead() {
    await top.getByLabel('新增').tap()
    await tap('新增采购线索')
    await choose('线索来源', '电话咨询')
    await fill('手机号', '13900008888')
    await fill('客户姓名', '郭靖')
    await tap('A级')
    await tap('保存')
    await openFirstRecord(top.locator('.hub-card').first().getByText('跟进中'))
    await tap('跟进')
    await tap('信息真实')
    await fill('跟进内容', '车况属实')
    await tap('保存')
  }

  async function addCarToTicket() {
    await tap('编辑')
    await top.locator('.form-row', { hasText: 'VIN码' }).getByText('请输入').tap()
    for (const key of 'LFV3A24K8P3000001') await top.getByRole('button', { name: key, exact: true }).tap()
    await tap('完成')
    await clerk.setPickedPhotos('left_anterior_45')
    await tap(top.locator('.photo-tiles button').first())
    await tap('一键批量上传')
    await top.getByRole('button', { name: '删除照片' }).waitFor()
    await tap('保存')
    await tap('未上牌')
    await fill('表显里程', 36000)
    await tap('提交')
  }

  /** The car is valued, inspected and quoted. The deal creates a purchase order, which the manager approves. */
  async function valueAndBuyCar() {
    await tap('估价')
    await fill('评估价格', 126000)
    await fill('估价备注', '车况好')
    await tap('提交')
    await tapMore('评估检测')
    await tap('一键检测')
    await top.getByText('查看报告').waitFor()
    await page.goBack()
    await tapMore('报价')
    await fill('车辆报价', 128000)
    await choose('报价有效期', '确定')
    await tap('保存')
    await tap('跟进')
    await tap('成交')
    await fill('采购价格', 128000)
    await choose('收购类型', '收购', '确定')
    await tap('提交')
    await applyForApproval('采购申请')
    await approve('采购审批')
  }

  async function payForCar() {
    await accountant.tap('待付款')
    await accountant.tap(accountant.top.locator('.record-card').first())
    await accountant.top.getByText('12.6万').waitFor()
    await accountant.tap('去处理')
    await accountant.tap('新增付款')
    await fillInPayment(accountant.top, '付款', '全款', 128000, true)
    await accountant.tap('保存')
    await accountant.top.getByText('0元', { exact: true }).waitFor()
    await accountant.back()
    await accountant.top.getByText('已付金额：12.8万').waitFor()
    await accountant.back(2)
  }

  async function takeCarIntoStockAndPriceIt() {
    await clerk.restart('manageCar/carManage/carManage')
    await openFirstRecord('待入库')
    await tapMore('快捷入库')
    await confirm()
    await tap(top.getByText('去定价').first())
    for (const [label, price] of Object.entries({ 零售价: 150000, 起拍价: 140000, 保留价: 142000 })) {
      await fill(label, price)
    }
    await tap('提交')
    await top.getByText('定价审批中').waitFor()
    await approve('销售定价审批')
  }

  async function publishCar() {
    await clerk.restart('manageCar/carManage/carManage')
    await openFirstRecord('在库')
    await top.getByText('15万').waitFor()
    await tap(top.getByText('微信/抖音/快手微店'))
    await clerk.setPickedPhotos('left_anterior_45')
    await tap(top.getByLabel('拍摄左前45度'))
    await page.getByText('从相册选择').tap()
    await top.getByText('已上传1张').waitFor()
    await tap('保存')
    await top.getByText('已上架').waitFor()
  }

  /** The clerk shares the car. A customer opens the shared page and leaves their phone number. */
  async function shareCarWithCustomer() {
    await page.evaluate(() => Object.assign(window, { hostResults: { share: {} } }))
    await tap(page.getByRole('button', { name: '分享' }))
    await tap(top.getByRole('button', { name: '微信小程序', exact: true }))
    const shared = page.waitForRequest(/shareSucceed/)
    await tap(top.locator('footer').getByRole('button', { name: '微信', exact: true }))
    const { shareId } = (await shared).postDataJSON()
    const customerPage = await page.context().newPage()
    await customerPage.goto(new URL(`/standin/mobile/share?shareId=${shareId}`, page.url()).href)
    await customerPage.getByText('15万').waitFor()
    await customerPage.getByPlaceholder('您的称呼').fill('黄蓉')
    await customerPage.getByPlaceholder('手机号码').fill('13700001234')
    await customerPage.getByText('预约看车').tap()
    await customerPage.getByText('已预约').waitFor()
    await customerPage.close()
  }

  /** The customer is an opportunity of the car now. The clerk turns them into a sales lead. */
  async function turnOpportunityIntoLead() {
    await tap(top.getByLabel('关闭'))
    await tap('商机')
    await tap(top.locator('.record-card', { hasText: '黄蓉' }).getByText('转线索'))
    await confirm()
    await top.getByText('已转线索').waitFor()
    await clerk.restart('manageClue/clueManage/clueManage')
    await openFirstRecord(top.locator('.hub-card').last().getByText('跟进中'))
    await top.getByText('黄蓉的销售线索').waitFor()
  }

  /** The deal creates a sales order. The clerk adds a loan and extra income, and the manager approves the order. */
  async function sellCarWithLoan() {
    await tap('跟进')
    await tap('成交')
    await tap(clerk.row('车辆挑选').getByRole('button'))
    await tap(top.getByText('奥迪A4L 2023款').first())
    await tap('确定')
    await fill('销售价格', 148000)
    await tap('到店')
    await fill('跟进内容', '成交')
    await tap('保存')
    await tap('编辑')
    await choose('销售方式', '确定')
    await tap('我方办理')
    await tap('按揭')
    await tap(clerk.row('产品名称').getByRole('button'))
    await tap(top.getByText('车贷分期'))
    await choose('贷款期限', '36期')
    await fill('贷款金额', 100000)
    await clerk.row('月供金额').getByText('3357.78元').waitFor()
    await tap('添加')
    await choose('衍生项目名称', '金融服务')
    await fill('收款金额', 1200)
    await tap('保存')
    await tap('提交')
    await top.getByText('149200元').waitFor()
    await top.getByText('21200元').waitFor()
    await applyForApproval('销售申请')
    await approve('销售审批')
  }

  async function collectPrice() {
    await accountant.tap('待收款')
    await accountant.tap(accountant.top.locator('.record-card').first())
    await accountant.top.getByText('14.92万').waitFor()
    await accountant.tap('去处理')
    for (const [type, amount, amountLeft] of [
      ['定金', 49200, '100000元'],
      ['尾款', 100000, '0元'],
    ] as const) {
      await accountant.tap('新增收款')
      await fillInPayment(accountant.top, '收款', type, amount, amountLeft === '0元')
      await accountant.tap('保存')
      await accountant.top.locator('.amount-due').getByText(amountLeft, { exact: true }).waitFor()
    }
  }

  async function handCarOver() {
    await clerk.restart('manageCar/carManage/carManage')
    await openFirstRecord('已售')
    await top.getByText('14.8万').waitFor()
    await tapMore('快捷出库')
    await confirm()
    await top.getByText('已出库').waitFor()
  }

  async function checkGrossProfit() {
    await clerk.restart('manageOrder/orderManage/orderManage')
    await tap('已收款')
    const sale = top.locator('.record-card').first()
    await sale.getByText('14.8万元 毛利：21200元').waitFor()
    await tap(sale)
    await tap(top.getByText('查看明细').first())
    await top.getByText('毛利计算规则').waitFor()
  }

  await addPurchaseLead()
  await addCarToTicket()
  await valueAndBuyCar()
  await payForCar()
  await takeCarIntoStockAndPriceIt()
  await publishCar()
  await shareCarWithCustomer()
  await turnOpportunityIntoLead()
  await sellCarWithLoan()
  await collectPrice()
  await handCarOver()
  await checkGrossProfit()

  const indicatorsAfter = await loadIndicators()
  const getIncrease = (name: string) =>
    Math.round((indicatorsAfter[name] - indicatorsBefore[name]) * 100) / 100
  expect({
    purchases: getIncrease('采购金额(万)'),
    sales: getIncrease('销售金额(万)'),
    profit: getIncrease('差额(万)'),
    inStock: getIncrease('库存车辆(辆)'),
  }).toEqual({ purchases: 12.8, sales: 14.8, profit: 2, inStock: 0 })
}, 1_200_000)
