import { computed, ref, shallowRef, watch } from 'vue'
import { createRowBuilder } from '@/blocks/form/formRows'
import { useLookup } from '@/blocks/form/lookup'
import { limitPercent } from '@/blocks/form/limitPercent'
import { getFinanceProductsInfo } from '@/common/api/module/system'
import type { Id } from '@/common/api/types/common'
import type { SaleOrderForm } from '@/common/api/types/orderManage'
import type { FinanceProductInfo } from '@/common/api/types/system'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { looseEqual } from '@/common/helpers/looseEqual'
import { usePage } from '@/runtime'
import { inPercent, loanFault, monthlyPayment } from './loan'

const row = createRowBuilder<SaleOrderForm>()

declare module '@/runtime' {
  interface ChannelMessages {
    selectFinanceProduct: { financeProductId: Id; financeProductName: string }
  }
}

const fields = ['financeProductId', 'loanProduct', 'loanTerm', 'loanAmount', 'monthlyInterestRate'] as const
const agreedOn = ['paymentType', 'sellingPrice', ...fields] as const

/**
 * The loan of a sales order. Who may not manage finance products neither sees nor changes it: the order keeps what
 * others have entered.
 */
export function useSaleLoan(order: SaleOrderForm) {
  const page = usePage()
  const isManager = isHaveAuthority('finance_product:manage')
  const isLoan = ({ paymentType }: SaleOrderForm) => isManager && Number(paymentType) === 1

  const product = ref<FinanceProductInfo>()
  const loadProduct = useLookup({
    getText: () => String(order.financeProductId ?? ''),
    load: financeProductId => getFinanceProductsInfo({ financeProductId }),
    onLoaded: ({ data }) => (product.value = data ?? undefined),
  })
  const terms = computed(() =>
    (product.value?.periodList ?? []).map(({ label, value, interestRate }) => {
      return { name: label, code: value, rate: inPercent(interestRate) }
    }),
  )
  /** The order's own term stays, also when the product no longer offers it. */
  function shownTerms() {
    const { loanTerm: code } = order
    const isOffered = !code || terms.value.some(it => looseEqual(it.code, code))
    return isOffered ? terms.value : [...terms.value, { name: `${code}期`, code }]
  }

  async function selectProduct() {
    const { financeProductId: id, storeId } = order
    const screen = await page.open('/manageOther/manageFinanceSelect/manageFinanceSelect', { id, storeId })
    screen.on('selectFinanceProduct', ({ financeProductId, financeProductName: loanProduct }) => {
      // The terms of the product before must not be taken for those of the new one, should they fail to load.
      product.value = undefined
      Object.assign(order, { financeProductId, loanProduct, loanTerm: '' })
      void loadProduct()
    })
  }
  function clearProduct() {
    product.value = undefined
    for (const field of fields) order[field] = ''
  }

  /** The order as it was loaded: its loan stands as agreed, whatever the product asks for by now. */
  const agreed = shallowRef<SaleOrderForm>()
  const isAgreed = () =>
    !!agreed.value && agreedOn.every(field => looseEqual(order[field], agreed.value![field]))

  /** To be called once an order has been loaded. */
  function loaded() {
    if (!isManager) return
    agreed.value = { ...order }
    if (order.financeProductId) void loadProduct()
  }

  if (isManager) {
    limitPercent(order, 'monthlyInterestRate')
    watch(
      () => (isAgreed() && agreed.value!.monthlyPaymentAmount) || monthlyPayment(order),
      payment => (order.monthlyPaymentAmount = payment),
    )
  }

  function takeRate(term: unknown) {
    const chosen = terms.value.find(({ code }) => looseEqual(code, term))
    if (chosen && !isAgreed()) order.monthlyInterestRate = chosen.rate
  }
  const check = () => (isLoan(order) ? loanFault(order, isAgreed() ? undefined : product.value) : undefined)
  const hasTerms = ({ financeProductId }: SaleOrderForm) => !financeProductId || !!product.value
  const rows = [
    row.custom('loanProduct', '产品名称'),
    // Terms that did not come are asked for again by a tap.
    row.link('loanTerm', '贷款期限', {
      when: it => !hasTerms(it),
      getText: ({ loanTerm }) => (loanTerm ? `${loanTerm}期` : ''),
      onTap: loadProduct,
    }),
    row.single('loanTerm', '贷款期限', { options: shownTerms, onChoose: takeRate, when: hasTerms }),
    row.decimal('loanAmount', '贷款金额', { unit: '元' }),
    row.decimal('monthlyInterestRate', '月利率', { unit: '%' }),
    row.custom('monthlyPaymentAmount', '月供金额'),
  ].map(({ when, ...it }) => ({
    ...it,
    when: (order: SaleOrderForm) => isLoan(order) && (!when || when(order)),
  }))
  return { rows, selectProduct, clearProduct, loaded, check }
}
