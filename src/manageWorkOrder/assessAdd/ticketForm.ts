import { ref } from 'vue'
import type { useCarModel } from '@/blocks/car/carModel'
import {
  createPaperworkRows,
  hasPlate,
  isMadeAfterRegistration,
  vehicleOfficeNote,
  createPlateCityRow,
  createPlateRow,
  createValidityRows,
} from '@/blocks/car/carRows'
import { emptyCarModel } from '@/blocks/form/brandModel'
import { createRowBuilder, createToggleLink, type FormCard, type FormRow } from '@/blocks/form/formRows'
import { useSellerCard } from '@/blocks/form/sellerCard'
import { CustomerType } from '@/common/api/types/customerManage'
import type { TicketForm } from '@/common/api/types/ticketManage'
import { readioList } from '@/common/helpers/data'
import { noPlateText } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'

const row = createRowBuilder<TicketForm>()

type Row = FormRow<TicketForm>

/** The code of the option "无变更": the registration certificate of the car contains no changes. */
const noCertificateChange = '1401'

/** Returns the default values of the customer in a new ticket. */
const createEmptyCustomer = () => ({
  typeCode: String(CustomerType.person),
  source: '',
  name: '',
  phone: '',
  provinceCode: '',
  provinceName: '',
  cityCode: '',
  cityName: '',
  areaCode: '',
  areaName: '',
  detailAddress: '',
  idNumber: '',
  receiver: '',
  receiverBank: '',
  receiverAccounts: '',
  companyName: '',
  socialCreditCode: '',
})

/** Returns default values for the fields that are null in some saved tickets, because the form can't show null. */
export const createEmptyFields = () => ({
  carImgList: [],
  licenseImgList: [],
  otherImgList: [],
  configs: { configItemList: [] },
  certificateChangeRecordList: [],
  customerInfo: createEmptyCustomer(),
  vin: '',
  plate: '',
  remark: '',
})

/** Returns the default values of a new ticket. */
export const createTicket = (): TicketForm => ({
  ...createEmptyFields(),
  id: '',
  imageDeleteIds: [],
  ...emptyCarModel,
  carName: '',
  plateProvinceId: '',
  plateProvinceName: '',
  plateCityId: '',
  plateCityName: '',
  registrationDate: '',
  drivenDistance: '',
  productionDate: '',
  natureOfuse: '',
  isEverRented: null,
  exteriorColorId: '',
  exteriorColorCode: '',
  emissionStd: '',
  njValidityPeriod: '',
  jqxValidityPeriod: '',
  syxValidityPeriod: '',
  purchaseTaxStatus: '',
  certificateStatus: '',
  certificateChangeRecordList: [noCertificateChange],
  transfersCount: '',
  customerPhone: '',
  mentalPrice: '',
  provider: '',
  sourceStoreId: '',
  sourceStoreName: '',
  sourceCode: '',
  storeId: '',
  storeName: '',
  followerId: '',
  followerName: '',
  valuationTime: '',
})

/** Creates a row in which the user selects one option. The note is shown below the row. */
const createChoiceRow = (field: Row['field'], label: string, options: Row['options'], note?: string): Row =>
  row.single(field, label, { options, note })

/**
 * Creates the card about the customer and the origin of the lead. Most users only enter a part of these data, so the other
 * rows about the customer are hidden at first.
 */
function useCustomerCard(form: TicketForm): FormCard<TicketForm> {
  const common = useCommonStore()
  const showsAllCustomerRows = ref(false)
  const customerRows = useSellerCard(form, {
    creditCodeLabel: '公司社会信用代码',
    showAllRows: () => (showsAllCustomerRows.value = true),
  }).rows as Row[]
  const firstHiddenIndex = customerRows.findIndex(({ field }) => field === 'customerInfo.areaCode')
  const receiverIndex = customerRows.findIndex(({ field }) => field === 'customerInfo.receiver')
  // The price that the customer expects (心理价位) is shown before the rows about the bank account.
  const hiddenRows = [
    ...customerRows.slice(firstHiddenIndex, receiverIndex),
    row.integer('mentalPrice', '心理价位', { unit: '元' }),
    ...customerRows.slice(receiverIndex),
  ].map(hiddenRow => ({
    ...hiddenRow,
    when: (ticket: TicketForm) => showsAllCustomerRows.value && (hiddenRow.when?.(ticket) ?? true),
  }))

  return {
    title: '客户信息',
    rows: [
      ...customerRows.slice(0, firstHiddenIndex),
      row.text('provider', '线索提供人', { required: true }),
      row.store('sourceStoreId', '线索来源门店', { required: true }),
      createChoiceRow('sourceCode', '线索来源', () => common.customerSource),
      ...hiddenRows,
    ],
    link: createToggleLink(showsAllCustomerRows, '展示完整线索信息'),
  }
}

/** Creates the cards of the ticket form with all their rows. */
export function useTicketCards(
  form: TicketForm,
  model: ReturnType<typeof useCarModel>,
  selectFollower: () => unknown,
): FormCard<TicketForm>[] {
  const common = useCommonStore()
  const customerCard = useCustomerCard(form)
  return [
    { title: '上传附件', rows: [row.custom('carImgList', { required: '请上传车辆图片' })] },
    {
      title: '车辆信息',
      rows: [
        ...model.rows,
        createPlateRow('请输入车牌号码', '请填写正确的车牌号码'),
        createPlateCityRow('plateProvinceId'),
        row.date('registrationDate', '注册日期', {
          when: ({ plate }) => plate !== noPlateText,
          required: ticket => hasPlate(ticket) && '请选择注册日期',
        }),
        row.integer('drivenDistance', '表显里程', { max: 8, unit: '公里', required: '请输入表显里程' }),
        row.date('productionDate', '出厂日期', {
          validate: (_, ticket) => isMadeAfterRegistration(ticket) && '出厂日期需小于注册日期',
        }),
        createChoiceRow('natureOfuse', '使用性质', () => common.natureOfUse),
        createChoiceRow('isEverRented', '曾经为租赁或汽车服务公司车辆', () => readioList),
        row.color('exteriorColorId', '车身颜色', { options: () => common.colorList }),
        createChoiceRow('emissionStd', '排放标准', () => common.emissionStandard, vehicleOfficeNote),
      ],
    },
    {
      title: '手续信息',
      rows: [
        ...createValidityRows(),
        createChoiceRow('purchaseTaxStatus', '购置税', () => common.purchaseTaxStatus),
        ...createPaperworkRows(),
      ],
    },
    customerCard,
    {
      title: '其他信息',
      rows: [
        row.store('storeId', '大区门店', { required: true }),
        row.link('followerName', '评估跟进人', {
          getText: ticket => ticket.followerName ?? '',
          onTap: selectFollower,
        }),
        row.date('valuationTime', '评估时间'),
        row.multiline('remark', '评估备注', { max: 300, showsCharactersLeft: true }),
      ],
    },
  ]
}
