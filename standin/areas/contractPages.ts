import type { ContractElement, ContractType, NewContract } from '@/common/api/types/orderManage'
import { on, ApiError } from '../api'
import { cars } from '../records/cars'
import { toCarRow } from '../records/carViews'
import { addMissingFields } from '../records/forms'
import { getNickname, now } from '../records/log'
import { purchaseOrders, saleOrders } from '../records/orders'
import { defineRecords, type World } from '../world'

interface Contract {
  contractNumber: string
  type: ContractType
  businessId: number
  elements: ContractElement[]
  /** 0 created, 1 being signed, 2 signed, 3 cancelled. */
  status: 0 | 1 | 2 | 3
  createUser: string
  createTime: string
  contractSignUrl?: string
}

/** The latest contract is the first. */
const contracts = defineRecords((): Contract[] => [])

const toOrderType = (contractType: unknown) => (Number(contractType) <= 2 ? 1 : 2)

/** The contracts of an order. `orderType` is one of the codes in `ContractOrderType`. */
const getContracts = (world: World, orderType: unknown, orderId: unknown) =>
  world
    .get(contracts)
    .filter(it => toOrderType(it.type) === Number(orderType) && String(it.businessId) === String(orderId))

/** The fields of an order that describe its current contract. */
export function getContractFields(world: World, orderType: 1 | 2, orderId: unknown) {
  const current = getContracts(world, orderType, orderId).find(it => it.status !== 3)
  if (!current) return addMissingFields('contract', { contractStatus: 0 })
  const { status, contractNumber, contractSignUrl } = current
  return { contractStatus: status ? 2 : 1, isSigned: status === 2, contractNumber, contractSignUrl }
}

function getContract(world: World, number: unknown): Contract {
  const contract = world.get(contracts).find(it => it.contractNumber === number)
  if (!contract) throw new ApiError('A0400', '合同不存在')
  return contract
}

const service = 'erp-manage-order/contractBusinesses'

on.get(`${service}/preCreateContractDetail`, ({ world, params }) => {
  const isPurchase = toOrderType(params.contractType) === 1
  const orders = isPurchase ? world.get(purchaseOrders) : world.get(saleOrders)
  const order = orders.find(({ id }) => id === Number(params.businessId))
  if (!order) throw new ApiError('A0400', '订单不存在')
  const { form } = order
  const car = world.get(cars).find(it => it.id === Number('carId' in order ? order.carId : form.vehicleId))
  const row = car && toCarRow(world, car)
  const createElement = (
    fieldLabel: string,
    value: unknown,
    options: Partial<ContractElement> = {},
  ): ContractElement => ({
    type: 'input',
    fieldLabel,
    fieldValue: String(value ?? ''),
    isEditable: 1,
    isRequired: 1,
    ...options,
  })
  return {
    templateId: 100 + Number(params.contractType),
    elements: [
      createElement(isPurchase ? '卖方' : '买方', form.customerInfo.name),
      createElement('联系电话', form.customerInfo.phone),
      createElement('车辆', row?.name ?? `${form.brandName ?? ''}${form.seriesName ?? ''}`, {
        isEditable: 0,
      }),
      createElement('车架号', row?.vin ?? form.vin, { isEditable: 0 }),
      createElement('成交价（元）', isPurchase ? form.purchasePrice : form.sellingPrice),
      createElement('交付方式', '到店交付', {
        type: 'radio',
        options: [{ label: '到店交付' }, { label: '送车上门' }],
      }),
      createElement('补充约定', '', { type: 'textarea', isRequired: 0 }),
    ],
  }
})

on.post(`${service}/create`, call => {
  const { type, businessId, templateId, elements } = call.params as NewContract
  if (!templateId || !Array.isArray(elements)) throw new ApiError('A0400', '缺少合同模板')
  const contractNumber = `HT${call.world.nextId()}`
  call.world.get(contracts).unshift({
    contractNumber,
    type: Number(type) as ContractType,
    businessId: Number(businessId),
    elements,
    status: 0,
    createUser: getNickname(call),
    createTime: now(),
  })
  return contractNumber
})

on.get(`${service}/page`, ({ world, params }) => {
  const contractsOfOrder = getContracts(world, params.businessType, params.businessId)
  const size = Number(params.pageSize) || 10
  const from = (Number(params.pageNum || 1) - 1) * size
  const list = contractsOfOrder.slice(from, from + size).map(it => ({
    ...it,
    elements: undefined,
    statusName: ['待发起', '签署中', '已签署', '已撤销'][it.status],
    isCancel: it.status === 3,
    signMethodName: '在线签署',
  }))
  return { list, total: contractsOfOrder.length }
})

on.get(`${service}/contractDetail`, ({ world, params }) => getContract(world, params.contractNumber))

on.put(`${service}/{contractNumber}/sign`, ({ world, params, headers }) => {
  const contract = getContract(world, params.contractNumber)
  if (contract.status !== 0) throw new ApiError('A0400', '合同已发起签署')
  const query = new URLSearchParams({ number: contract.contractNumber, from: 'app & 短信', lang: 'zh' })
  contract.status = 1
  contract.contractSignUrl = `http://${headers.host}/standin/mobile/contract.html?${query}`
  return { signUrl: contract.contractSignUrl }
})

on.put(`${service}/{contractNumber}/cancel`, ({ world, params }) => {
  const contract = getContract(world, params.contractNumber)
  if (contract.status === 3) throw new ApiError('A0400', '合同已撤销')
  contract.status = 3
})

/** External signing service. The customer signs there without an account. */
on.get('signing/contract', ({ world, params }) => getContract(world, params.number), { open: true })
on.post(
  'signing/sign',
  ({ world, params }) => {
    const contract = getContract(world, params.number)
    if (contract.status === 1) contract.status = 2
  },
  { open: true },
)

const createContractPage = (title: string, body: string) => `<!doctype html>
<meta name="viewport" content="width=device-width" />
<title>${title}</title>
<style>
  body { margin: 0; padding: 16px; font: 15px/1.6 sans-serif; color: #292d33 }
  label { display: block; padding: 10px 0; border-bottom: 1px solid #e8ebf0 }
  :is(input, textarea, select) { display: block; box-sizing: border-box; width: 100%; padding: 8px; font: inherit }
  button { width: 100%; height: 44px; margin-top: 16px; font: inherit }
</style>
<form id="contract" onsubmit="return false"></form>
<script>
  let elements = []
  function show(list, locked) {
    elements = list ?? []
    contract.replaceChildren(...elements.map(it => {
      const label = document.createElement('label')
      const kind = it.type === 'textarea' ? 'textarea' : it.type === 'radio' ? 'select' : 'input'
      const control = document.createElement(kind)
      for (const option of it.options ?? []) control.add(new Option(option.label))
      control.value = it.fieldValue
      control.disabled = locked || !Number(it.isEditable)
      control.oninput = () => (it.fieldValue = control.value)
      label.append(it.fieldLabel, control)
      return label
    }))
  }
  ${body}
</script>`

/** Pages of external web sites, by path. Pages that are missing here show only their address. */
export const contractPages: Record<string, string> = {
  'pc/saasapp.html': createContractPage(
    '合同',
    `const setContractData = json => show(JSON.parse(json).elements)
  const setContractView = json => show(JSON.parse(json).elements, true)
  const getContractData = () => parent.postMessage({ action: 'getContractData', data: elements }, '*')`,
  ),
  'mobile/contract.html': createContractPage(
    '签署合同',
    `const number = new URLSearchParams(location.search).get('number')
  const load = async () => {
    const { data } = await (await fetch('/standin/signing/contract?number=' + number)).json()
    if (!data) return contract.replaceChildren('合同不存在')
    show(data.elements, true)
    const button = document.createElement('button')
    button.textContent = ['', '确认签署', '已签署', '合同已撤销'][data.status]
    button.disabled = data.status !== 1
    button.onclick = () => fetch('/standin/signing/sign?number=' + number, { method: 'POST' }).then(load)
    contract.append(button)
  }
  load()`,
  ),
}
