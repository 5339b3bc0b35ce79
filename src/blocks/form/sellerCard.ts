import type { CustomerInfo } from '@/common/api/types/customerManage'
import { isPhone } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'
import { useCustomerLookup, type CustomerLookupOptions } from './customerLookup'
import { createRowBuilder, type FormCard, type FormRow } from './formRows'

const row = createRowBuilder<SellerForm>()

interface SellerForm {
  customerInfo: CustomerInfo
  /** Stands beside the record until the save. */
  customerPhone?: string
}
type Row = FormRow<SellerForm>

const isCompany = ({ customerInfo }: SellerForm) => String(customerInfo.typeCode) === '2'

interface SellerOptions extends Pick<CustomerLookupOptions, 'showAllRows' | 'toFormFields' | 'idField'> {
  socialCreditCode?: string
  purpose?: string
}

/** The person or company that a car is bought from, found by the phone number: the last card of the forms for cars. */
export function useSellerCard(
  form: SellerForm,
  { socialCreditCode = '社会信用代码', purpose = '用于获取联系地址', ...lookup }: SellerOptions = {},
): FormCard<SellerForm> {
  const common = useCommonStore()
  const onPhone = useCustomerLookup({
    getCustomer: () => form.customerInfo,
    getPhone: () => form.customerPhone ?? '',
    getRows: () => card.rows,
    ...lookup,
  })
  const text = (field: Row['field'], label: string, more: Partial<Row> = {}): Row =>
    row.text(field, label, { ...more })
  const card: FormCard<SellerForm> = {
    title: '客户信息',
    rows: [
      text('customerInfo.typeCode', '客户类型', { control: 'buttons', options: () => common.customerType }),
      text('customerPhone', '手机号码', {
        control: 'phone',
        onInput: () => onPhone(),
        required: '请输入手机号码',
        validate: (phone: string) => !isPhone(phone) && '请输入正确手机号',
        onContact(person) {
          form.customerPhone = person.phone
          onPhone(person)
        },
      }),
      text('customerInfo.name', '客户姓名'),
      text('customerInfo.areaCode', '所在地', {
        control: 'city',
        areaFields: {
          provinceCode: 'customerInfo.provinceCode',
          provinceName: 'customerInfo.provinceName',
          cityCode: 'customerInfo.cityCode',
          cityName: 'customerInfo.cityName',
          areaCode: 'customerInfo.areaCode',
          areaName: 'customerInfo.areaName',
        },
      }),
      text('customerInfo.detailAddress', '联系地址', {
        control: 'multiline',
        max: 200,
        placeholder: '街道、楼牌',
        onLocate: address => (form.customerInfo.detailAddress = address),
        locationPurpose: purpose,
      }),
      text('customerInfo.idNumber', '身份证号'),
      text('customerInfo.companyName', '公司名称', { when: isCompany }),
      text('customerInfo.socialCreditCode', socialCreditCode, { when: isCompany }),
      text('customerInfo.receiver', '收款人'),
      text('customerInfo.receiverBank', '收款银行'),
      text('customerInfo.receiverAccounts', '收款账户', { control: 'digits' }),
    ],
  }
  return card
}
