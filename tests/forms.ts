import type { Locator, Page } from 'playwright-core'

/** Returns functions that fill in a form as a user does. They find a row by its label. */
export function createFormFiller(form: Locator) {
  const sheet = form.page().locator('.app-sheet')
  const row = (label: string) => form.locator('.form-row', { hasText: label })
  return {
    row,
    fill: (label: string, value: string | number) =>
      row(label).locator('input, textarea').first().fill(String(value)),
    /** Opens the sheet of a row and taps these texts in it: the options, and "确定" if the sheet has that button. */
    async choose(label: string, ...texts: string[]) {
      await row(label).getByText('请选择').tap()
      for (const text of texts) await sheet.getByText(text, { exact: true }).last().tap()
    },
  }
}

/**
 * After a save whose response was lost, the app shows the entry that exists on the server and asks the user whether
 * to submit again. Here the user declines, because the entry is their own.
 */
export async function confirmExistingEntry(page: Page, summary: string | RegExp): Promise<void> {
  const dialog = page.getByRole('alertdialog').filter({ hasText: summary })
  await dialog.getByText(/^不(提交|继续)$/).tap()
}

/**
 * Fills in the form of a payment to a seller (付款) or a collection from a buyer (收款). `isLast` marks the order as
 * paid in full.
 */
export async function fillInPayment(
  form: Locator,
  kind: '付款' | '收款',
  type: string,
  amount: string | number,
  isLast = false,
): Promise<void> {
  const { row, fill, choose } = createFormFiller(form)
  await choose(`${kind}类型`, type)
  await choose(`${kind}方式`, '银行转账')
  await fill(`${kind}金额`, amount)
  if (isLast) await row(`全部${kind}完成`).getByRole('switch').tap()
}
