import type { FinanceProductForm } from '@/common/api/types/system'
import { on, paged, Refusal, type Call } from '../api'
import { kind } from '../world'

/** The institution's loan plans: the interest of each term is that on a loan of 100,000. */
const plans = kind((): (FinanceProductForm & { id: number })[] => [
  {
    ...{ id: 1, name: '车贷分期', minFirstPaymentRatio: '30', isDefault: 1 },
    ...{ interest12: '7440', interest24: '14400', interest36: '20880' },
    remark: '需提供身份证、驾驶证和银行流水',
  },
  {
    ...{ id: 2, name: '零首付专享', minFirstPaymentRatio: '0', isDefault: 0 },
    ...{ interest12: '9600', interest24: '', interest36: '' },
    remark: '',
  },
])

const termsOf = (plan: FinanceProductForm) =>
  ([12, 24, 36] as const)
    .filter(months => plan[`interest${months}`] !== '')
    .map(value => {
      const interestRate = Number(plan[`interest${value}`]) / 100_000 / value
      return { label: `${value}期`, value, interestRate }
    })

function planOf({ world, params }: Call) {
  const plan = world.of(plans).find(({ id }) => id === Number(params.financeProductId ?? params.id))
  if (!plan) throw new Refusal('A0400', '金融方案不存在')
  return plan
}

const service = 'erp-system/v1/financeProducts'

on.get(`${service}/app/pages`, ({ world, params }) => {
  const rows = world.of(plans).map(plan => {
    const terms = termsOf(plan)
    const lowest = Math.min(...terms.map(({ interestRate, value }) => interestRate * value))
    return {
      ...{ id: plan.id, name: plan.name, isDefault: plan.isDefault, status: 1, remark: plan.remark },
      periodName: terms.map(({ label }) => label).join('、'),
      minFirstPaymentRatio: `${plan.minFirstPaymentRatio}%`,
      minPeriodRate: `${(lowest * 100).toFixed(2)}%`,
    }
  })
  return paged(rows, params)
})
on.get(`${service}/{financeProductId}/info`, call => {
  const plan = planOf(call)
  const { id, name, minFirstPaymentRatio } = plan
  return { id, name, minFirstPaymentRatio: Number(minFirstPaymentRatio), periodList: termsOf(plan) }
})
on.get(`${service}/{id}/formData`, planOf)
on.post(service, ({ world, params }) => {
  world.of(plans).unshift({ ...(params as unknown as FinanceProductForm), id: world.nextId() })
})
on.put(`${service}/{id}`, call => void Object.assign(planOf(call), call.params, { id: planOf(call).id }))
