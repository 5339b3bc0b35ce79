import { CustomerType, type CustomerInfo } from '@/common/api/types/customerManage'
import { looseEqual } from '@/common/helpers/looseEqual'
import { isPhone } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'
import { useCustomerLookup, type CustomerLookupOptions } from './customerLookup'
import { createRowBuilder, type FormCard, type FormRow } from './formRows'

const row = createRowBuilder<SellerForm>()

interface SellerForm {
  customerInfo: CustomerInfo
  /** The phone number of the customer. These forms keep it outside of `customerInfo` until they are saved. */
  customerPhone?: string
}
type Row = FormRow<SellerForm>

const isCompany = ({ customerInfo }: SellerForm) => looseEqual(customerInfo.typeCode, CustomerType.company)

interface SellerOptions extends Pick<CustomerLookupOptions, 'showAllRows' | 'toFormFields' | 'idField'> {
  /** The label of the row for the company's credit code. */
  creditCodeLabel?: string
  /** Explains to the user why the app needs their location. Shown when the phone requests the permission. */
  locationPurpose?: string
}

/**
 * Creates the card of the person or company that sells or buys a car. Fills it in when the user enters a phone number
 * that the server knows.
 */
export function useSellerCard(
  form: SellerForm,
  {
    creditCodeLabel = '社会信用代码',
    locationPurpose = '用于获取联系地址',
    ...lookupOptions
  }: SellerOptions = {},
): FormCard<SellerForm> {
  const common = useCommonStore()
  const onPhoneChange = useCustomerLookup({
    getCustomer: () => form.customerInfo,
    getPhone: () => form.customerPhone ?? '',
    getRows: () => card.rows,
    ...lookupOptions,
  })
  /** Creates a row with a text field. `options` can replace the text field with another control. */
  const createRow = (field: Row['field'], label: string, options: Partial<Row> = {}): Row =>
    row.text(field, label, { ...options })
  const card: FormCard<SellerForm> = {
    title: '客户信息',
    rows: [
      createRow('customerInfo.typeCode', '客户类型', {
        control: 'buttons',
        options: () => common.customerType,
      }),
      createRow('customerPhone', '手机号码', {
        control: 'phone',
        onInput: () => onPhoneChange(),
        required: '请输入手机号码',
        validate: (phone: string) => !isPhone(phone) && '请输入正确手机号',
        /** Fills in the phone number and the name from the phone's address book. */
        onContact(contact) {
          form.customerPhone = contact.phone
          onPhoneChange(contact)
        },
      }),
      createRow('customerInfo.name', '客户姓名'),
      createRow('customerInfo.areaCode', '所在地', {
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
      createRow('customerInfo.detailAddress', '联系地址', {
        control: 'multiline',
        max: 200,
        placeholder: '街道、楼牌',
        onLocate: address => (form.customerInfo.detailAddress = address),
        locationPurpose,
      }),
      createRow('customerInfo.idNumber', '身份证号'),
      createRow('customerInfo.companyName', '公司名称', { when: isCompany }),
      createRow('customerInfo.socialCreditCode', creditCodeLabel, { when: isCompany }),
      createRow('customerInfo.receiver', '收款人'),
      createRow('customerInfo.receiverBank', '收款银行'),
      createRow('customerInfo.receiverAccounts', '收款账户', { control: 'digits' }),
    ],
  }
  return card
}
