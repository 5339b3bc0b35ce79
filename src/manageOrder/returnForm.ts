import { reactive } from 'vue'
import { rowsFor, useForm } from '@/blocks/form/formRows'
import { lettersOf } from '@/blocks/form/once'
import { useSave, type PlainEvent } from '@/blocks/form/save'
import { useRecord } from '@/blocks/record/record'
import type { ResponseEnvelope } from '@/common/api/request'
import type { PurchaseReturnForm } from '@/common/api/types/carManage'
import type { Id } from '@/common/api/types/common'
import { today } from '@/common/helpers/tools'
import { onTitleButton } from '@/runtime'
import { useCommonStore, useUserInfoStore } from '@/store'

const row = rowsFor<PurchaseReturnForm>()

const parties = [
  { name: '买方', code: 1 },
  { name: '卖方', code: 2 },
]

export interface ReturnOptions<Info> {
  vehicleId: Id
  /** Who breaks the contract unless the user says otherwise. */
  defaulting: number | ''
  /** What is returned, and whether somebody has to agree to it. */
  load: (() => Promise<ResponseEnvelope<Info>>) | undefined | false | ''
  send(form: PurchaseReturnForm): Promise<unknown>
  events: readonly PlainEvent[]
}

/** The application to return a car: who asks and why, and who breaks the contract. */
export function useReturnForm<Info extends Partial<PurchaseReturnForm> & { isNeedApproval?: boolean }>({
  vehicleId,
  defaulting,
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
          row.long('reason', '退车原因', { max: 100, required: '请填写退车原因' }),
          row.long('remark', '退车备注', { max: 100 }),
        ],
      },
      {
        title: '违约方信息',
        rows: [
          row.buttons('defaulting', '违约方', { options: () => parties, required: true }),
          row.whole('paymentAmount', '付款金额', { unit: '元', required: '请填写付款金额' }),
          row.whole('defaultingAmount', '违约金额', { unit: '元' }),
          row.date('returnDate', '退车日期', { required: true }),
        ],
      },
    ],
    model,
  )
  const record = useRecord<Info>({ load, start: () => ({}) as Info })
  const save = useSave({
    record,
    // What is wrong stands below its row.
    confirm: async () => !form.check(),
    send() {
      const problem = common.vehicleProblemList.find(it => it.code === model.vehicleProblemID)
      return send({ ...model, vehicleProblems: problem?.name ?? '' })
    },
    model,
    // The car's record tells of its latest return.
    async once(sent) {
      const { data } = (load && (await load())) || {}
      const isIt = lettersOf(data?.reason) === lettersOf(sent.reason)
      return data && (isIt ? [{ says: `退车 ${sent.reason}`, by: data.applyer }] : [])
    },
    toast: () => (record.data?.isNeedApproval ? '退车申请成功，请等待审批' : '退车成功！'),
    events,
  })
  onTitleButton(index => void (index === 0 && save.run()))
  return { form, record }
}
