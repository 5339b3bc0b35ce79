import { ref } from 'vue'
import { useCustomerLookup } from '@/blocks/customer'
import type { FormCard, FormRow } from '@/blocks/form/formRows'
import { useIntentionLevels } from '@/blocks/intentionLevels'
import { bookOnce, searched } from '@/blocks/once'
import type { ResponseEnvelope } from '@/common/api/request'
import type { ClueForm, ClueRow } from '@/common/api/types/clueManage'
import type { ListViewQuery } from '@/common/api/types/common'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { isPhone } from '@/common/helpers/verification'
import { toast, useEvent, usePage } from '@/runtime'
import { useCommonStore, useStore, useUserInfoStore } from '@/store'

/** What the forms of purchase and sales leads have in common, and where they differ in it. */
interface LeadKind {
  /** Of the intention levels. */
  type: 1 | 3
  perm: 'purchase_lead:followup' | 'sale_lead:followup'
  /** The field that holds the follower's name. */
  follower: 'follower' | 'followerName'
  levelMissing: string
}

/** A new lead belongs to the current scope and, if he may, to the user himself. */
export function newLead({ perm, follower }: LeadKind): ClueForm {
  const { storeInfo } = useStore()
  const { userInfo: user } = useUserInfoStore()
  const { phone = '', name = '' } = usePage().query
  const isFollower = isHaveAuthority(perm)
  return {
    source: '',
    provider: user.nickname ?? '',
    regionId: storeInfo.areaID ?? '',
    regionName: storeInfo.areaName ?? '',
    storeId: storeInfo.storeID ?? '',
    storeName: storeInfo.storeName ?? '',
    followerId: isFollower ? user.id : '',
    [follower]: isFollower ? user.nickname : '',
    customerInfo: {
      ...{ phone, name, typeCode: 1, id: '', wxNumber: '', sex: '', carAge: '', idNumber: '' },
      ...{ companyName: '', socialCreditCode: '' },
      ...{ receiver: '', receiverBank: '', receiverAccounts: '', vehicleUsePlace: '' },
    },
    intentionLevel: '',
    carType: 1,
    ...{ brandId: '', brandName: '', seriesId: '', seriesName: '', year: '', modelId: '', modelName: '' },
  }
}

/** A new lead, found by its customer's phone number. */
export const leadOnce = (
  lead: ClueForm,
  getList: (query: ListViewQuery) => Promise<ResponseEnvelope<ClueRow[]>>,
) =>
  bookOnce({
    form: () => lead,
    rows: () => searched(getList, lead.customerInfo.phone, lead),
    isIt: (row, { customerInfo }) => row.customerName === customerInfo.name,
    says: ({ customerName = '', customerPhoneNumber = '' }) => `${customerName} ${customerPhoneNumber}`,
    by: row => row.creatorName as string | undefined,
    adopt: row => (lead.id = row.id),
  })

export function useLeadForm(lead: ClueForm, { type, perm, follower, levelMissing }: LeadKind) {
  const page = usePage()
  const common = useCommonStore()
  const intention = useIntentionLevels(type, () => lead.regionId ?? '')
  const onPhone = useCustomerLookup(
    () => lead.customerInfo,
    () => lead.customerInfo.phone ?? '',
  )

  function selectFollower() {
    const { followerId, storeId, storeName } = lead
    if (!storeId) return toast('请先选择大区门店')
    const query = { perm, followerId, storeId, storeName, isHideStoreSearch: true }
    return page.open('/manageCommon/commonDistribute/commonDistribute', query)
  }
  useEvent('onChangeFollowUp', choice => {
    lead.followerId = choice.followerId
    lead[follower] = choice.follower
  })
  const followerRow: FormRow<ClueForm> = {
    field: follower,
    label: '线索跟进人',
    control: 'tap',
    text: () => lead[follower] ?? '',
    tap: selectFollower,
  }

  /** The rows that few customers need. */
  const isOpenMore = ref(false)
  const whole = () => isOpenMore.value
  const isCompany = ({ customerInfo }: ClueForm) => isOpenMore.value && Number(customerInfo.typeCode) === 2
  const customerCard: FormCard<ClueForm> = {
    link: {
      text: () => (isOpenMore.value ? '收起' : '展开完整客户信息'),
      tap: () => (isOpenMore.value = !isOpenMore.value),
    },
    rows: [
      {
        field: 'customerInfo.phone',
        label: '手机号',
        control: 'phone',
        typed: onPhone,
        required: '请输入手机号',
        rule: (phone: string) => !isPhone(phone) && '请输入正确手机号',
        contact(person) {
          lead.customerInfo.phone = person.phone
          onPhone()
          lead.customerInfo.name = person.name
        },
      },
      { field: 'customerInfo.name', label: '客户姓名', control: 'text', required: '请输入客户姓名' },
      { field: 'customerInfo.wxNumber', label: '微信号', control: 'text' },
      {
        field: 'customerInfo.typeCode',
        label: '客户类型',
        control: 'buttons',
        options: () => common.customerType,
      },
      { field: 'customerInfo.sex', label: '性别', control: 'sex' },
      {
        field: 'intentionLevel',
        label: '意向等级',
        control: 'buttons',
        options: () => intention.levels,
        required: levelMissing,
      },
      { field: 'customerInfo.carAge', label: '客户车龄', control: 'decimal', when: whole },
      { field: 'customerInfo.idNumber', label: '身份证号', control: 'text', when: whole },
      { field: 'customerInfo.companyName', label: '商户名称', control: 'text', when: isCompany },
      { field: 'customerInfo.socialCreditCode', label: '社会信用代码', control: 'text', when: isCompany },
      { field: 'customerInfo.receiver', label: '收款人', control: 'text', when: whole },
      { field: 'customerInfo.receiverBank', label: '收款银行', control: 'text', when: whole },
      { field: 'customerInfo.receiverAccounts', label: '收款账户', control: 'text', when: whole },
      { field: 'customerInfo.vehicleUsePlace', label: '车辆使用地', control: 'text', when: whole },
    ],
  }

  /** The customer as it is saved: a person has no company. */
  function customerToSave() {
    const { customerInfo } = lead
    const isPerson = Number(customerInfo.typeCode) === 1
    return { ...customerInfo, ...(isPerson && { companyName: '', socialCreditCode: '' }) }
  }
  return { followerRow, customerCard, customerToSave }
}
