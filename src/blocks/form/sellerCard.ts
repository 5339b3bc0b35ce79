import type { CustomerInfo } from '@/common/api/types/customerManage'
import { isPhone } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'
import { useCustomerLookup, type CustomerLookup } from './customer'
import { rowsFor, type FormCard, type FormRow } from './formRows'

const row = rowsFor<SellerForm>()

interface SellerForm {
  customerInfo: CustomerInfo
  /** Stands beside the record until the save. */
  customerPhone?: string
}
type Row = FormRow<SellerForm>

const isCompany = ({ customerInfo }: SellerForm) => String(customerInfo.typeCode) === '2'

interface SellerOptions extends Pick<CustomerLookup, 'unfold' | 'named' | 'idField'> {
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
    customer: () => form.customerInfo,
    phone: () => form.customerPhone ?? '',
    rows: () => card.rows,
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
        typed: () => onPhone(),
        required: '请输入手机号码',
        rule: (phone: string) => !isPhone(phone) && '请输入正确手机号',
        contact(person) {
          form.customerPhone = person.phone
          onPhone(person)
        },
      }),
      text('customerInfo.name', '客户姓名'),
      text('customerInfo.areaCode', '所在地', {
        control: 'city',
        place: {
          provinceCode: 'customerInfo.provinceCode',
          provinceName: 'customerInfo.provinceName',
          cityCode: 'customerInfo.cityCode',
          cityName: 'customerInfo.cityName',
          areaCode: 'customerInfo.areaCode',
          areaName: 'customerInfo.areaName',
        },
      }),
      text('customerInfo.detailAddress', '联系地址', {
        control: 'long',
        max: 200,
        placeholder: '街道、楼牌',
        locate: address => (form.customerInfo.detailAddress = address),
        purpose,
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
