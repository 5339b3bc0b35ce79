import { ref } from 'vue'
import { emptyCarModel } from '@/blocks/form/brandModel'
import { useCustomerLookup } from '@/blocks/form/customerLookup'
import { createRowBuilder, createToggleLink, type FormCard, type FormRow } from '@/blocks/form/formRows'
import { useIntentionLevels } from '@/blocks/form/intentionLevels'
import { searchList } from '@/blocks/form/existingEntries'
import type { ResponseEnvelope } from '@/common/api/request'
import type { PurchaseLeadForm, LeadRow } from '@/common/api/types/clueManage'
import type { ConfigurableListQuery } from '@/common/api/types/common'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { isPhone } from '@/common/helpers/verification'
import { toast, useEvent, usePage } from '@/runtime'
import { useCommonStore, useStore, useUserInfoStore } from '@/store'

const row = createRowBuilder<PurchaseLeadForm>()

/** What the forms of purchase and sales leads have in common, and where they differ in it. */
interface LeadKind {
  /** Of the intention levels. */
  type: 1 | 3
  perm: 'purchase_lead:followup' | 'sale_lead:followup'
  /** The field that holds the follower's name. */
  follower: 'follower' | 'followerName'
}

/** A new lead belongs to the current scope and, if he may, to the user himself. */
export function newLead({ perm, follower }: LeadKind): PurchaseLeadForm {
  const { userInfo: user } = useUserInfoStore()
  const { phone = '', name = '' } = usePage().query
  const isFollower = isHaveAuthority(perm)
  return {
    source: '',
    provider: user.nickname ?? '',
    ...useStore().scopeWithNames,
    followerId: isFollower ? user.id : '',
    [follower]: isFollower ? user.nickname : '',
    customerInfo: {
      ...{ phone, name, typeCode: 1, id: '', wxNumber: '', sex: '', carAge: '', idNumber: '' },
      ...{ companyName: '', socialCreditCode: '' },
      ...{ receiver: '', receiverBank: '', receiverAccounts: '', vehicleUsePlace: '' },
    },
    intentionLevel: '',
    carType: 1,
    ...emptyCarModel,
  }
}

/** For `useSave({ once })` of a new lead: those of its customer, whatever he is called. */
export const leadsLike =
  (getList: (query: ConfigurableListQuery) => Promise<ResponseEnvelope<LeadRow[]>>) =>
  async (sent: PurchaseLeadForm) => {
    const rows = await searchList(getList, sent.customerInfo.phone, sent)
    return rows?.map(row => ({
      summary: `${row.customerName ?? ''} ${row.customerPhoneNumber ?? ''}`.trim(),
      author: row.creatorName,
      time: row.createTime,
    }))
  }

export function useLeadForm(lead: PurchaseLeadForm, { type, perm, follower }: LeadKind) {
  const page = usePage()
  const common = useCommonStore()
  const intention = useIntentionLevels(type, () => lead.regionId ?? '')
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
  const followerRow: FormRow<PurchaseLeadForm> = row.link(follower, '线索跟进人', {
    getText: () => lead[follower] ?? '',
    onTap: selectFollower,
  })

  /** The rows that few customers need. */
  const isOpenMore = ref(false)
  const onPhone = useCustomerLookup({
    getCustomer: () => lead.customerInfo,
    getPhone: () => lead.customerInfo.phone ?? '',
    getStoredId: () => lead.customerId,
    getRows: () => customerCard.rows,
    showAllRows: () => (isOpenMore.value = true),
  })
  const whole = () => isOpenMore.value
  const isCompany = ({ customerInfo }: PurchaseLeadForm) =>
    isOpenMore.value && Number(customerInfo.typeCode) === 2
  const customerCard: FormCard<PurchaseLeadForm> = {
    link: createToggleLink(isOpenMore, '展开完整客户信息'),
    rows: [
      row.phone('customerInfo.phone', '手机号', {
        onInput: () => onPhone(),
        required: true,
        validate: (phone: string) => !isPhone(phone) && '请输入正确手机号',
        onContact(person) {
          lead.customerInfo.phone = person.phone
          onPhone(person)
        },
      }),
      row.text('customerInfo.name', '客户姓名', { required: true }),
      row.text('customerInfo.wxNumber', '微信号'),
      row.buttons('customerInfo.typeCode', '客户类型', { options: () => common.customerType }),
      row.sex('customerInfo.sex', '性别'),
      row.buttons('intentionLevel', '意向等级', { options: () => intention.levels, required: true }),
      row.decimal('customerInfo.carAge', '客户车龄', { when: whole }),
      row.text('customerInfo.idNumber', '身份证号', { when: whole }),
      row.text('customerInfo.companyName', '商户名称', { when: isCompany }),
      row.text('customerInfo.socialCreditCode', '社会信用代码', { when: isCompany }),
      row.text('customerInfo.receiver', '收款人', { when: whole }),
      row.text('customerInfo.receiverBank', '收款银行', { when: whole }),
      row.text('customerInfo.receiverAccounts', '收款账户', { when: whole }),
      row.text('customerInfo.vehicleUsePlace', '车辆使用地', { when: whole }),
    ],
  }

  /** The lead as it is saved: with the id of its present customer, and a person without a company. */
  function toSave<Lead extends PurchaseLeadForm>(form: Lead): Lead {
    const { customerInfo } = form
    const isPerson = Number(customerInfo.typeCode) === 1
    return {
      ...form,
      customerId: customerInfo.id ?? form.customerId,
      customerInfo: { ...customerInfo, ...(isPerson && { companyName: '', socialCreditCode: '' }) },
    }
  }
  return { followerRow, customerCard, toSave }
}
