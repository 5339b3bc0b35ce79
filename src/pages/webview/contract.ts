import { reactive, ref, useTemplateRef } from 'vue'
import { useSave, type LeaveOptions } from '@/blocks/form/save'
import { firstPageQuery } from '@/blocks/list/pagedList'
import { useRecord, type RecordOptions } from '@/blocks/record/record'
import { contractBusinessesCancel, getContractPage } from '@/common/api/module/orderManage'
import { ContractOrderType, ContractType, type ContractCancellation } from '@/common/api/types/orderManage'
import type WebPage from '@/components/webview/WebPage.vue'
import { onTitleButton, usePage } from '@/runtime'
import { baseUrl } from '@/store'

/** The web page that shows a contract and lets the user edit it. */
export const contractPageUrl = `${baseUrl.pcUrl}saasapp.html#/mobilecreatcontract`

/**
 * Shows a contract on the web page for contracts. The screen's template contains this page as a `WebPage` with the ref
 * "web". Each time the page has loaded, the contract is loaded again and passed to the page.
 */
export function useContractPage<Contract>(
  /** The function of the web page that shows the contract. */
  showFunction: 'setContractData' | 'setContractView',
  title: string,
  load: RecordOptions<Contract>['load'],
) {
  const page = usePage()
  const web = useTemplateRef<InstanceType<typeof WebPage>>('web')
  const isShown = ref(false)
  const contract = useRecord({
    autoLoad: false,
    load,
    onLoaded(loadedContract) {
      // The second `stringify` turns the JSON into a string literal. So no text of the contract can run as a script.
      web.value?.run(`${showFunction}(${JSON.stringify(JSON.stringify(loadedContract))})`)
      isShown.value = true
      page.title = title
    },
  })
  /** For `useSave({ record })`: until the page shows the contract, a tap reloads what has failed instead of saving. */
  const shownContract = reactive({
    loaded: isShown,
    async reload() {
      if (web.value?.failed) web.value.reload()
      else if (contract.loadStatus === 'failed') await contract.reload()
    },
  })
  function onPageLoaded() {
    isShown.value = false
    if (!web.value?.failed) void contract.reload()
  }
  return { web, contract, shownContract, onPageLoaded }
}

/** The events that reload purchase orders and sales orders. They are emitted when a contract has changed. */
export const orderRefreshEvents = ['onSaleOrderRefresh', 'onPurchaseOrderRefresh'] as const

/**
 * For `useSave({ findExisting })` when a contract is created: returns a function that loads the contracts of the order,
 * except those that were cancelled.
 */
export const createContractFinder = (businessId: string, contractType: ContractType) => async () => {
  // The contract types for purchases have lower codes than those for sales.
  const isPurchase = contractType < ContractType.saleAsDealer
  const businessType = isPurchase ? ContractOrderType.purchase : ContractOrderType.sale
  const { data } = await getContractPage({ businessId, businessType, ...firstPageQuery })
  return data?.list
    ?.filter(({ isCancel }) => !isCancel)
    .map(contract => ({
      summary: `合同 ${contract.contractNumber}`,
      author: contract.createUser,
      time: contract.createTime,
    }))
}

/**
 * For `useSave({ leave })` when a contract was created: opens the new contract. If the server has not returned its number,
 * the screen closes, and the user can open the contract from its order.
 */
export function useContractPreview() {
  const page = usePage()
  return ({ data: contractNumber }: { data: string | null }): LeaveOptions | Promise<void> =>
    contractNumber ? page.replace('/pages/webview/webviewContract2', { contractNumber }) : {}
}

/** Returns a function that cancels the contract of this screen after the user has confirmed it. */
export function useContractCancel(type: ContractCancellation) {
  const { contractNumber = '' } = usePage().query
  const cancellation = useSave({
    confirm: '是否撤销该合同？',
    send: () => contractBusinessesCancel({ contractNumber, type }),
    toast: '合同撤销成功',
    events: orderRefreshEvents,
  })
  return () => contractNumber && cancellation.run()
}

/** Adds a button to the title bar that shares the contract of this screen. Returns the URL of the contract. */
export function useContractShare(): string {
  const page = usePage()
  const { url = '' } = page.query
  page.setTitleButton(0, { icon: 'share', width: '70px' })
  onTitleButton(() => url && page.open('/manageOther/manageContractShare/manageContractShare', { url }))
  return url
}
