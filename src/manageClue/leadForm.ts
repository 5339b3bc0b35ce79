import { ref } from 'vue'
import { emptyCarModel } from '@/blocks/form/brandModel'
import { useCustomerLookup } from '@/blocks/form/customerLookup'
import { createRowBuilder, createToggleLink, type FormCard, type FormRow } from '@/blocks/form/formRows'
import { useIntentionLevels } from '@/blocks/form/intentionLevels'
import { searchList } from '@/blocks/form/existingEntries'
import type { ResponseEnvelope } from '@/common/api/request'
import type { LeadForm, LeadRow } from '@/common/api/types/clueManage'
import type { ConfigurableListQuery } from '@/common/api/types/common'
import type { IntentionLevelType } from '@/common/api/types/configManage'
import { CustomerType } from '@/common/api/types/customerManage'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { isPhone } from '@/common/helpers/verification'
import { toast, useEvent, usePage } from '@/runtime'
import { useCommonStore, useStore, useUserInfoStore } from '@/store'

const row = createRowBuilder<LeadForm>()

/** The code of the car type "二手车" (used car). */
const usedCar = 1

/** What differs between the forms of purchase and sales leads. */
interface LeadKind {
  /** Each region has different intention levels for purchase and sales leads. */
  levelType: IntentionLevelType
  /** The permission that a staff member needs to follow up such leads. */
  followerPermission: 'purchase_lead:followup' | 'sale_lead:followup'
  /** The field of the form that contains the follower's name. */
  followerField: 'follower' | 'followerName'
}

/**
 * Returns the default values of a new lead. It belongs to the region and store that the user has selected in the app. If
 * the user has permission to follow up leads, they become the follower of this lead.
 */
export function createLead({ followerPermission, followerField }: LeadKind): LeadForm {
  const { userInfo: user } = useUserInfoStore()
  const { phone = '', name = '' } = usePage().query
  const isFollower = isHaveAuthority(followerPermission)
  return {
    source: '',
    provider: user.nickname ?? '',
    ...useStore().scopeWithNames,
    followerId: isFollower ? user.id : '',
    [followerField]: isFollower ? user.nickname : '',
    customerInfo: {
      phone,
      name,
      typeCode: CustomerType.person,
      id: '',
      wxNumber: '',
      sex: '',
      carAge: '',
      idNumber: '',
      companyName: '',
      socialCreditCode: '',
      receiver: '',
      receiverBank: '',
      receiverAccounts: '',
      vehicleUsePlace: '',
    },
    intentionLevel: '',
    carType: usedCar,
    ...emptyCarModel,
  }
}

/**
 * Creates a function that returns all leads with the phone number of a sent lead. If the response to a save was lost, one of
 * them may be the saved lead. The name of the customer may differ.
 */
export function createLeadFinder(
  getLeads: (query: ConfigurableListQuery) => Promise<ResponseEnvelope<LeadRow[]>>,
) {
  return async function findLeads(sentLead: LeadForm) {
    const leads = await searchList(getLeads, sentLead.customerInfo.phone, sentLead)
    return leads?.map(lead => ({
      summary: `${lead.customerName ?? ''} ${lead.customerPhoneNumber ?? ''}`.trim(),
      author: lead.creatorName,
      time: lead.createTime,
    }))
  }
}

/** Creates the form rows that purchase and sales leads share: the follower and the customer. */
export function useLeadForm(lead: LeadForm, { levelType, followerPermission, followerField }: LeadKind) {
  const page = usePage()
  const common = useCommonStore()
  const intentionLevels = useIntentionLevels(levelType, () => lead.regionId ?? '')
  /** Opens the list of staff members who can follow up the lead. The user must select the store of the lead before. */
  function selectFollower() {
    const { followerId, storeId, storeName } = lead
    if (!storeId) {
      toast('请先选择大区门店')
      return
    }
    const query = { perm: followerPermission, followerId, storeId, storeName, isHideStoreSearch: true }
    return page.open('/manageCommon/commonDistribute/commonDistribute', query)
  }
  useEvent('onChangeFollowUp', ({ followerId, follower: followerName }) => {
    lead.followerId = followerId
    lead[followerField] = followerName
  })
  const followerRow: FormRow<LeadForm> = row.link(followerField, '线索跟进人', {
    getText: () => lead[followerField] ?? '',
    onTap: selectFollower,
  })

  /** Whether the form also shows the rows that are empty for most customers. */
  const isExpanded = ref(false)
  const onPhoneChange = useCustomerLookup({
    getCustomer: () => lead.customerInfo,
    getPhone: () => lead.customerInfo.phone ?? '',
    getStoredId: () => lead.customerId,
    getRows: () => customerCard.rows,
    showAllRows: () => (isExpanded.value = true),
  })
  const showsAllRows = () => isExpanded.value
  const showsCompanyRows = ({ customerInfo }: LeadForm) =>
    isExpanded.value && Number(customerInfo.typeCode) === CustomerType.company
  const customerCard: FormCard<LeadForm> = {
    link: createToggleLink(isExpanded, '展开完整客户信息'),
    rows: [
      row.phone('customerInfo.phone', '手机号', {
        onInput: () => onPhoneChange(),
        required: true,
        validate: (phone: string) => !isPhone(phone) && '请输入正确手机号',
        /** Fills in the phone number of the contact that the user has picked from the phone's address book. */
        onContact(contact) {
          lead.customerInfo.phone = contact.phone
          onPhoneChange(contact)
        },
      }),
      row.text('customerInfo.name', '客户姓名', { required: true }),
      row.text('customerInfo.wxNumber', '微信号'),
      row.buttons('customerInfo.typeCode', '客户类型', { options: () => common.customerType }),
      row.sex('customerInfo.sex', '性别'),
      row.buttons('intentionLevel', '意向等级', { options: () => intentionLevels.levels, required: true }),
      row.decimal('customerInfo.carAge', '客户车龄', { when: showsAllRows }),
      row.text('customerInfo.idNumber', '身份证号', { when: showsAllRows }),
      row.text('customerInfo.companyName', '商户名称', { when: showsCompanyRows }),
      row.text('customerInfo.socialCreditCode', '社会信用代码', { when: showsCompanyRows }),
      row.text('customerInfo.receiver', '收款人', { when: showsAllRows }),
      row.text('customerInfo.receiverBank', '收款银行', { when: showsAllRows }),
      row.text('customerInfo.receiverAccounts', '收款账户', { when: showsAllRows }),
      row.text('customerInfo.vehicleUsePlace', '车辆使用地', { when: showsAllRows }),
    ],
  }

  /**
   * Returns the lead as the server expects it. It contains the id of the customer who owns the phone number. If this
   * customer is a person, the company data are removed.
   */
  function prepareForSave<Lead extends LeadForm>(form: Lead): Lead {
    const customerInfo = { ...form.customerInfo }
    const isPerson = Number(customerInfo.typeCode) === CustomerType.person
    if (isPerson) Object.assign(customerInfo, { companyName: '', socialCreditCode: '' })
    return { ...form, customerId: customerInfo.id ?? form.customerId, customerInfo }
  }
  return { followerRow, customerCard, prepareForSave }
}
