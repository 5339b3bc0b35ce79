import type { Locator, Page } from 'playwright-core'

/** Fills in the form of a screen as a user does. */
export function createFormFiller(form: Locator) {
  const sheet = form.page().locator('.app-sheet')
  const row = (label: string) => form.locator('.form-row', { hasText: label })
  return {
    row,
    fill: (label: string, value: string | number) =>
      row(label).locator('input, textarea').first().fill(String(value)),
    /** Taps through the sheet of a row: the choice, and the button that takes it if there is one. */
    async choose(label: string, ...taps: string[]) {
      await row(label).getByText('请选择').tap()
      for (const text of taps) await sheet.getByText(text, { exact: true }).last().tap()
    },
  }
}

/** After a lost answer: what stands there is shown, and the user says that it was his. */
export async function confirmExistingEntry(page: Page, summary: string | RegExp): Promise<void> {
  const question = page.getByRole('alertdialog').filter({ hasText: summary })
  await question.getByText(/^不(提交|继续)$/).tap()
}

/** Fills in a payment ("付款") to a seller or from a buyer ("收款"). */
export async function fillInPayment(
  form: Locator,
  word: '付款' | '收款',
  type: string,
  amount: string | number,
  isLast = false,
): Promise<void> {
  const { row, fill, choose } = createFormFiller(form)
  await choose(`${word}类型`, type)
  await choose(`${word}方式`, '银行转账')
  await fill(`${word}金额`, amount)
  if (isLast) await row(`全部${word}完成`).getByRole('switch').tap()
}
