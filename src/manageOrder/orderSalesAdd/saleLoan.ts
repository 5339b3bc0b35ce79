import { computed, ref, shallowRef, watch } from 'vue'
import { createRowBuilder } from '@/blocks/form/formRows'
import { useLookup } from '@/blocks/form/lookup'
import { limitPercent } from '@/blocks/form/limitPercent'
import { getFinanceProductsInfo } from '@/common/api/module/system'
import type { Id } from '@/common/api/types/common'
import { paymentByLoan, type SaleOrderForm } from '@/common/api/types/orderManage'
import type { FinanceProductInfo } from '@/common/api/types/system'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { looseEqual } from '@/common/helpers/looseEqual'
import { usePage } from '@/runtime'
import { toPercent, findLoanMistake, calculateMonthlyPayment } from './loan'

const row = createRowBuilder<SaleOrderForm>()

declare module '@/runtime' {
  interface ChannelMessages {
    selectFinanceProduct: { financeProductId: Id; financeProductName: string }
  }
}

const loanFields = [
  'financeProductId',
  'loanProduct',
  'loanTerm',
  'loanAmount',
  'monthlyInterestRate',
] as const
/** As long as none of these fields changes, the loan stays as it was agreed with the buyer. */
const agreementFields = ['paymentType', 'sellingPrice', ...loanFields] as const

/**
 * The loan of a sales order. Only users with the permission to manage finance products see it. If other users save the
 * order, its loan stays unchanged.
 */
export function useSaleLoan(order: SaleOrderForm) {
  const page = usePage()
  const canManageProducts = isHaveAuthority('finance_product:manage')
  const showsLoan = ({ paymentType }: SaleOrderForm) =>
    canManageProducts && Number(paymentType) === paymentByLoan

  const product = ref<FinanceProductInfo>()
  const loadProduct = useLookup({
    getText: () => String(order.financeProductId ?? ''),
    load: financeProductId => getFinanceProductsInfo({ financeProductId }),
    onLoaded: ({ data }) => (product.value = data ?? undefined),
  })
  /** The terms that the product offers, with their monthly interest rates in percent. */
  const productTerms = computed(() => {
    const periods = product.value?.periodList ?? []
    return periods.map(({ label, value, interestRate }) => ({
      name: label,
      code: value,
      rate: toPercent(interestRate),
    }))
  })
  /** Returns the terms that the user can select. The term of the order is added if the product doesn't offer it. */
  function getSelectableTerms() {
    const { loanTerm: code } = order
    const isOffered = !code || productTerms.value.some(term => looseEqual(term.code, code))
    return isOffered ? productTerms.value : [...productTerms.value, { name: `${code}期`, code }]
  }

  /** Opens the screen on which the user selects a finance product. */
  async function selectProduct() {
    const query = { id: order.financeProductId, storeId: order.storeId }
    const productScreen = await page.open('/manageOther/manageFinanceSelect/manageFinanceSelect', query)
    productScreen.on('selectFinanceProduct', ({ financeProductId, financeProductName: loanProduct }) => {
      // Remove the previous product before the new one loads. Otherwise its terms would be offered for the new product.
      product.value = undefined
      Object.assign(order, { financeProductId, loanProduct, loanTerm: '' })
      void loadProduct()
    })
  }
  /** Called when the user removes the finance product from the order. */
  function clearProduct() {
    product.value = undefined
    for (const field of loanFields) order[field] = ''
  }

  /** The order as it was loaded. Its loan stays valid even if the terms of the product have changed since. */
  const loadedOrder = shallowRef<SaleOrderForm>()
  /** Whether the user has changed neither the loan nor the price since the order was loaded. */
  function isLoanUnchanged(): boolean {
    const previousOrder = loadedOrder.value
    return !!previousOrder && agreementFields.every(field => looseEqual(order[field], previousOrder[field]))
  }

  /** Called when an existing order has loaded. Remembers its loan and loads its finance product. */
  function onOrderLoaded() {
    if (!canManageProducts) return
    loadedOrder.value = { ...order }
    if (order.financeProductId) void loadProduct()
  }

  /**
   * Returns the monthly payment that was agreed with the buyer. If the user has changed the loan, calculates a new one.
   */
  function getMonthlyPayment() {
    const agreedPayment = isLoanUnchanged() && loadedOrder.value?.monthlyPaymentAmount
    return agreedPayment || calculateMonthlyPayment(order)
  }
  if (canManageProducts) {
    limitPercent(order, 'monthlyInterestRate')
    watch(getMonthlyPayment, payment => (order.monthlyPaymentAmount = payment))
  }

  /** Called when the user selects a term. Fills in its interest rate, but an unchanged loan keeps the agreed rate. */
  function fillInRate(term: unknown) {
    const selectedTerm = productTerms.value.find(({ code }) => looseEqual(code, term))
    if (selectedTerm && !isLoanUnchanged()) order.monthlyInterestRate = selectedTerm.rate
  }

  /**
   * Returns the first mistake in the loan. An unchanged loan needn't follow the current rules of the finance product.
   */
  function findMistake() {
    if (!showsLoan(order)) return
    const productToCheck = isLoanUnchanged() ? undefined : product.value
    return findLoanMistake(order, productToCheck)
  }

  /** Whether the terms of the selected product have loaded. Also true if no product is selected. */
  const areTermsLoaded = ({ financeProductId }: SaleOrderForm) => !financeProductId || !!product.value
  const loanRows = [
    row.custom('loanProduct', '产品名称'),
    // Shown instead of the next row if the terms haven't loaded. A tap loads them again.
    row.link('loanTerm', '贷款期限', {
      when: form => !areTermsLoaded(form),
      getText: ({ loanTerm }) => (loanTerm ? `${loanTerm}期` : ''),
      onTap: loadProduct,
    }),
    row.single('loanTerm', '贷款期限', {
      options: getSelectableTerms,
      onChoose: fillInRate,
      when: areTermsLoaded,
    }),
    row.decimal('loanAmount', '贷款金额', { unit: '元' }),
    row.decimal('monthlyInterestRate', '月利率', { unit: '%' }),
    row.custom('monthlyPaymentAmount', '月供金额'),
  ]
  // All rows are hidden unless the buyer pays with a loan.
  const rows = loanRows.map(({ when: isVisible = () => true, ...loanRow }) => ({
    ...loanRow,
    when: (form: SaleOrderForm) => showsLoan(form) && isVisible(form),
  }))
  return { rows, selectProduct, clearProduct, onOrderLoaded, findMistake }
}
