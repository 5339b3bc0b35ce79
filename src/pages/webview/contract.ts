import { useSave, type Way } from '@/blocks/form/save'
import { firstPage } from '@/blocks/list/pagedList'
import { contractBusinessesCancel, getContractPage } from '@/common/api/module/orderManage'
import type { ContractType } from '@/common/api/types/orderManage'
import { onTitleButton, usePage } from '@/runtime'
import { baseUrl } from '@/store'

/** The page of the console that edits and shows contracts. */
export const contractPageUrl = `${baseUrl.pcUrl}saasapp.html#/mobilecreatcontract`

/** Calls a function of that page with a record as JSON text: data, whatever it holds, and never script. */
export const pageCall = (name: 'setContractData' | 'setContractView', record: unknown) =>
  `${name}(${JSON.stringify(JSON.stringify(record))})`

/** The order of either kind loads again. */
export const contractEvents = ['onSaleOrderRefresh', 'onPurchaseOrderRefresh'] as const

/** For `useSave({ once })` of a new contract: those of its order that hold. */
export const contractsOf = (businessId: string, contractType: ContractType) => async () => {
  // Contracts of purchases are 1 and 2, of sales 3 and 4.
  const businessType = contractType < 3 ? 1 : 2
  const { data } = await getContractPage({ businessId, businessType, ...firstPage })
  return data?.list
    ?.filter(({ isCancel }) => !isCancel)
    .map(row => ({ says: `合同 ${row.contractNumber}`, by: row.createUser, at: row.createTime }))
}

/** Leads on to the contract that was made. Without its number it is reached from its order, which lies below. */
export function useContractPreview() {
  const page = usePage()
  return ({ data: contractNumber }: { data: string | null }): Way | Promise<void> =>
    contractNumber ? page.replace('/pages/webview/webviewContract2', { contractNumber }) : {}
}

/** Revokes a contract: type 1 before, 2 during the signing. */
export function useContractCancel(type: 1 | 2) {
  const { contractNumber = '' } = usePage().query
  const cancel = useSave({
    confirm: '是否撤销该合同？',
    send: () => contractBusinessesCancel({ contractNumber, type }),
    toast: '合同撤销成功',
    events: contractEvents,
  })
  return () => contractNumber && cancel.run()
}

/** The address of a contract that is in signing or signed; the title bar offers to share it. */
export function useContractShare(): string {
  const page = usePage()
  const { url = '' } = page.query
  page.setButton(0, { glyph: 'share', width: '70px' })
  onTitleButton(() => url && page.open('/manageOther/manageContractShare/manageContractShare', { url }))
  return url
}
