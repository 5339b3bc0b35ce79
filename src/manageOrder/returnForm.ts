import { reactive } from 'vue'
import { createRowBuilder, useForm, type FormCard } from '@/blocks/form/formRows'
import { removeWhitespace } from '@/blocks/form/existingEntries'
import { useSave, type EventWithoutPayload } from '@/blocks/form/save'
import { useRecord } from '@/blocks/record/record'
import type { ResponseEnvelope } from '@/common/api/request'
import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import type { CodeOf, Id } from '@/common/api/types/common'
import type { CarReturn } from '@/common/api/types/orderManage'
import { today } from '@/common/helpers/tools'
import { onTitleButton } from '@/runtime'
import { useCommonStore, useUserInfoStore } from '@/store'

const row = createRowBuilder<PurchaseReturnForm>()

/** The party that has broken the contract, so that the car is returned. */
export const ContractParty = { buyer: 1, seller: 2 } as const
type ContractParty = CodeOf<typeof ContractParty>
const contractParties = [
  { name: '买方', code: ContractParty.buyer },
  { name: '卖方', code: ContractParty.seller },
]

export interface ReturnOptions<Info> {
  vehicleId: Id
  /** The party that is preselected as having broken the contract. Empty if the user must choose it. */
  defaultingParty: ContractParty | ''
  /** Loads the car to return, and whether the return needs an approval. */
  load: (() => Promise<ResponseEnvelope<Info>>) | undefined | false | ''
  send(form: PurchaseReturnForm): Promise<unknown>
  events: readonly EventWithoutPayload[]
}

/** The form with which the user applies to return a car: the applicant, the reason, and who has broken the contract. */
export function useReturnForm<Info extends CarReturn>({
  vehicleId,
  defaultingParty,
  load,
  send,
  events,
}: ReturnOptions<Info>) {
  const common = useCommonStore()
  const model = reactive<PurchaseReturnForm>({
    vehicleId,
    applyer: useUserInfoStore().userInfo.nickname ?? '',
    vehicleProblemID: '',
    vehicleProblems: '',
    reason: '',
    remark: '',
    defaulting: defaultingParty,
    paymentAmount: '',
    defaultingAmount: '',
    returnDate: today(),
  })
  const form = useForm(createCards(), model)
  const record = useRecord<Info>({ load, createDefault: () => ({}) as Info })

  /** Submits the return of the car. The server also needs the name of the selected problem. */
  function sendReturn() {
    const selectedProblem = common.vehicleProblemList.find(({ code }) => code === model.vehicleProblemID)
    return send({ ...model, vehicleProblems: selectedProblem?.name ?? '' })
  }

  /**
   * Finds the latest return of the car, if it has the same reason. Called if a response was lost, so that the return
   * isn't submitted twice.
   */
  async function findExistingReturn(sentForm: PurchaseReturnForm) {
    if (!load) return
    const { data: latestReturn } = await load()
    if (!latestReturn) return
    const hasSameReason = removeWhitespace(latestReturn.reason) === removeWhitespace(sentForm.reason)
    return hasSameReason ? [{ summary: `退车 ${sentForm.reason}`, author: latestReturn.applyer }] : []
  }

  const save = useSave({
    record,
    // The form shows each mistake below its row. Don't use `validate`, because it would also show a toast.
    confirm: async () => !form.check(),
    send: sendReturn,
    model,
    findExisting: findExistingReturn,
    toast: () => (record.data?.isNeedApproval ? '退车申请成功，请等待审批' : '退车成功！'),
    events,
  })
  onTitleButton(index => {
    // The first title button is "提交" (submit).
    if (index === 0) void save.run()
  })
  return { form, record }
}

/** Creates the parts of the return form: the applicant's reasons, and the party that has broken the contract. */
function createCards(): FormCard<PurchaseReturnForm>[] {
  const common = useCommonStore()
  return [
    {
      title: '申请人信息',
      rows: [
        row.text('applyer', '申请人', { required: '请填写申请人' }),
        row.single('vehicleProblemID', '车辆问题', {
          options: () => common.vehicleProblemList,
          required: true,
        }),
        row.multiline('reason', '退车原因', { max: 100, required: '请填写退车原因' }),
        row.multiline('remark', '退车备注', { max: 100 }),
      ],
    },
    {
      title: '违约方信息',
      rows: [
        row.buttons('defaulting', '违约方', { options: () => contractParties, required: true }),
        row.integer('paymentAmount', '付款金额', { unit: '元', required: '请填写付款金额' }),
        row.integer('defaultingAmount', '违约金额', { unit: '元' }),
        row.date('returnDate', '退车日期', { required: true }),
      ],
    },
  ]
}
