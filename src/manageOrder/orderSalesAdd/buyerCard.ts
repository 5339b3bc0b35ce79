import type { FormCard } from '@/blocks/form/formRows'
import { useSellerCard } from '@/blocks/form/sellerCard'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import type { SaleOrderForm } from '@/common/api/types/orderManage'

/** A stored customer as a sales order names him. */
function buyerOf(person: CustomerInfo): CustomerInfo {
  const { phone, name, typeCode, idNumber, detailAddress, companyName, socialCreditCode } = person
  const { provinceName, cityName, areaName } = person
  return {
    ...{ phone, name, typeCode, idNumber, detailAddress, companyName, socialCreditCode },
    ...{ provinceName, cityName, areaName },
    customerId: person.customerId || person.id,
    receiver: person.payee || person.receiver,
    receiverBank: person.receivingBank || person.receiverBank,
    receiverAccounts: person.receivingAccount || person.receiverAccounts,
  } as CustomerInfo
}

/** The buyer, found by the phone number. */
export function useBuyerCard(order: SaleOrderForm): FormCard<SaleOrderForm> {
  const { rows, ...card } = useSellerCard(order, {
    toFormFields: buyerOf,
    idField: 'customerId',
  }) as FormCard<SaleOrderForm>
  const required = '请输入客户姓名'
  return { ...card, rows: rows.map(it => (it.field === 'customerInfo.name' ? { ...it, required } : it)) }
}
