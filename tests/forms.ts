import type { Locator, Page } from 'playwright-core'

/** Returns functions that fill in a form as a user does. They find a row by its label. */
export function createFormFiller(form: Locator) {
  const sheet = form.page().locator('.app-sheet')
  const row = (label: string) => form.locator('.form-row', { hasText: label })
  return {
    row,
    fill: (label: string, value: string | number) =>
      row(label).locator('input, textarea').first().fill(String(value)),
    /**
     * Opens the sheet of a row and taps these texts in it: the options, and "确定" if the sheet has that button. If a text
     * occurs several times, its last occurrence is tapped.
     */
    async choose(label: string, ...texts: string[]) {
      await row(label).getByText('请选择').tap()
      for (const text of texts) await sheet.getByText(text, { exact: true }).last().tap()
    },
  }
}

/**
 * Closes the dialog that the app shows if the response to a save was lost. The dialog shows the entry that already exists
 * on the server. The user recognizes their own entry, so they don't submit it again.
 */
export async function confirmExistingEntry(page: Page, summary: string | RegExp): Promise<void> {
  const dialog = page.getByRole('alertdialog').filter({ hasText: summary })
  await dialog.getByText(/^不(提交|继续)$/).tap()
}

/**
 * Fills in the form of a payment to a seller (付款) or a collection from a buyer (收款). `type` is the text of an option,
 * such as "定金" (deposit). `isLast` marks the order as paid in full.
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
