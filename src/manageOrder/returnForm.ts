import { reactive } from 'vue'
import { createRowBuilder, useForm } from '@/blocks/form/formRows'
import { removeWhitespace } from '@/blocks/form/existingEntries'
import { useSave, type EventWithoutPayload } from '@/blocks/form/save'
import { useRecord } from '@/blocks/record/record'
import type { ResponseEnvelope } from '@/common/api/request'
import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import { today } from '@/common/helpers/tools'
import { onTitleButton } from '@/runtime'
import { useCommonStore, useUserInfoStore } from '@/store'

const row = createRowBuilder<PurchaseReturnForm>()

const parties = [
  { name: '买方', code: 1 },
  { name: '卖方', code: 2 },
]

export interface ReturnOptions<Info> {
  vehicleId: Id
  /** Who has broken the contract, as the form suggests it. 1: the buyer, 2: the seller. */
  defaultingParty: number | ''
  /** Loads the car to return, and whether the return needs an approval. */
  load: (() => Promise<ResponseEnvelope<Info>>) | undefined | false | ''
  send(form: PurchaseReturnForm): Promise<unknown>
  events: readonly EventWithoutPayload[]
}

/** The form with which the user applies to return a car: the applicant, the reason, and who has broken the contract. */
export function useReturnForm<Info extends Partial<PurchaseReturnForm> & { isNeedApproval?: boolean }>({
  vehicleId,
  defaultingParty: defaulting,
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
    defaulting,
    paymentAmount: '',
    defaultingAmount: '',
    returnDate: today(),
  })
  const form = useForm(
    [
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
          row.buttons('defaulting', '违约方', { options: () => parties, required: true }),
          row.integer('paymentAmount', '付款金额', { unit: '元', required: '请填写付款金额' }),
          row.integer('defaultingAmount', '违约金额', { unit: '元' }),
          row.date('returnDate', '退车日期', { required: true }),
        ],
      },
    ],
    model,
  )
  const record = useRecord<Info>({ load, createDefault: () => ({}) as Info })
  const save = useSave({
    record,
    // The form shows each mistake below its row. With `validate` a toast would show it, too.
    confirm: async () => !form.check(),
    send() {
      const problem = common.vehicleProblemList.find(problem => problem.code === model.vehicleProblemID)
      return send({ ...model, vehicleProblems: problem?.name ?? '' })
    },
    model,
    // The record of the car contains its latest return.
    async findExisting(sentForm) {
      const { data } = (load && (await load())) || {}
      const isSameReason = removeWhitespace(data?.reason) === removeWhitespace(sentForm.reason)
      return data && (isSameReason ? [{ summary: `退车 ${sentForm.reason}`, author: data.applyer }] : [])
    },
    toast: () => (record.data?.isNeedApproval ? '退车申请成功，请等待审批' : '退车成功！'),
    events,
  })
  onTitleButton(index => void (index === 0 && save.run()))
  return { form, record }
}
