import { reactive, ref, useTemplateRef } from 'vue'
import { useSave, type LeaveOptions } from '@/blocks/form/save'
import { firstPageQuery } from '@/blocks/list/pagedList'
import { useRecord, type RecordOptions } from '@/blocks/record/record'
import { contractBusinessesCancel, getContractPage } from '@/common/api/module/orderManage'
import type { ContractType } from '@/common/api/types/orderManage'
import type WebPage from '@/components/webview/WebPage.vue'
import { onTitleButton, usePage } from '@/runtime'
import { baseUrl } from '@/store'

/** The page of the console that edits and shows contracts. */
export const contractPageUrl = `${baseUrl.pcUrl}saasapp.html#/mobilecreatcontract`

/**
 * The console's page, which stands in the template as "web", with its contract: asked for each time the page has come.
 * `shown` is for `useSave({ record })`: before the page holds the contract, a tap loads what failed.
 */
export function useContractPage<Contract>(
  call: 'setContractData' | 'setContractView',
  title: string,
  load: RecordOptions<Contract>['load'],
) {
  const page = usePage()
  const web = useTemplateRef<InstanceType<typeof WebPage>>('web')
  const loaded = ref(false)
  const contract = useRecord({
    autoLoad: false,
    load,
    onLoaded(record) {
      // JSON text is data, whatever it holds, and never script.
      web.value?.run(`${call}(${JSON.stringify(JSON.stringify(record))})`)
      loaded.value = true
      page.title = title
    },
  })
  const shown = reactive({
    loaded,
    async reload() {
      if (web.value?.failed) web.value.reload()
      else if (contract.loadStatus === 'failed') await contract.reload()
    },
  })
  function onLoaded() {
    loaded.value = false
    if (!web.value?.failed) void contract.reload()
  }
  return { web, contract, shown, onLoaded }
}

/** The order of either kind loads again. */
export const contractEvents = ['onSaleOrderRefresh', 'onPurchaseOrderRefresh'] as const

/** For `useSave({ once })` of a new contract: those of its order that hold. */
export const contractsOf = (businessId: string, contractType: ContractType) => async () => {
  // Contracts of purchases are 1 and 2, of sales 3 and 4.
  const businessType = contractType < 3 ? 1 : 2
  const { data } = await getContractPage({ businessId, businessType, ...firstPageQuery })
  return data?.list
    ?.filter(({ isCancel }) => !isCancel)
    .map(row => ({ summary: `合同 ${row.contractNumber}`, author: row.createUser, time: row.createTime }))
}

/** Leads on to the contract that was made. Without its number it is reached from its order, which lies below. */
export function useContractPreview() {
  const page = usePage()
  return ({ data: contractNumber }: { data: string | null }): LeaveOptions | Promise<void> =>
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
  page.setTitleButton(0, { icon: 'share', width: '70px' })
  onTitleButton(() => url && page.open('/manageOther/manageContractShare/manageContractShare', { url }))
  return url
}
