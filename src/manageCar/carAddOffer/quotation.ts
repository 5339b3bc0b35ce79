import type { Quotation } from '@/common/api/types/carManage'
import { toHundredths, isNotNumeric, sum } from '@/common/helpers/amounts'
import type { Page } from '@/runtime'

/**
 * Returns the monthly payment for the loan in 元. It is the same every month. Returns an empty text if an input is
 * missing.
 */
export function calculateMonthlyPayment(quotation: Quotation): string {
  const { loanPurchasePrice, firstPaymentAmount, loanTerm, monthlyInterestRate } = quotation
  if ([loanPurchasePrice, firstPaymentAmount, loanTerm, monthlyInterestRate].some(isNotNumeric)) return ''
  const principalInCents = toHundredths(loanPurchasePrice) - toHundredths(firstPaymentAmount)
  // The interest rate is entered in percent: 0.5 means a rate of 0.005.
  const monthlyRate = toHundredths(monthlyInterestRate) / (100 * 100)
  const months = Number(loanTerm)
  const growth = (1 + monthlyRate) ** months
  const paymentInCents = monthlyRate
    ? (principalInCents * monthlyRate * growth) / (growth - 1)
    : principalInCents / months
  return (Math.round(paymentInCents) / 100).toFixed(2)
}

/**
 * Calculates what the customer pays when they buy the car: `totalPayment` without a loan, `mortgageDownPayment` with a
 * loan.
 */
export function calculateTotals(quotation: Quotation) {
  const { insuranceAmount, extendedWarrantyFee, extendedWarrantyOtherFee, decorationFee } = quotation
  const { comprehensiveServiceFee, vehiclePrice, firstPaymentAmount, consultingServiceFee } = quotation
  const extras = [
    insuranceAmount,
    extendedWarrantyFee,
    extendedWarrantyOtherFee,
    decorationFee,
    comprehensiveServiceFee,
  ]
  return {
    totalPayment: sum(vehiclePrice, ...extras).toFixed(2),
    mortgageDownPayment: sum(firstPaymentAmount, consultingServiceFee, ...extras).toFixed(2),
  }
}

/**
 * Opens a dialog that explains how an amount is calculated. `typeName` is the title of the dialog. `name` is the heading
 * above the explanation (`tip`).
 */
export const openExplanation = (page: Page, typeName: string, tip: string, name = typeName) =>
  page.open('/manageCommon/commonMessagePopup/commonMessagePopup', {
    param: { typeName, list: [{ name, tip }] },
  })
