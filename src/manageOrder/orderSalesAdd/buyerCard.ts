import type { FormCard } from '@/blocks/form/formRows'
import { useSellerCard } from '@/blocks/form/sellerCard'
import type { CustomerInfo } from '@/common/api/types/customerManage'
import type { SaleOrderForm } from '@/common/api/types/orderManage'

/** Converts a customer record to the fields that a sales order has for its buyer. */
function toBuyer(customer: CustomerInfo): CustomerInfo {
  const { phone, name, typeCode, idNumber, detailAddress, companyName, socialCreditCode } = customer
  const { provinceName, cityName, areaName } = customer
  return {
    ...{ phone, name, typeCode, idNumber, detailAddress, companyName, socialCreditCode },
    ...{ provinceName, cityName, areaName },
    customerId: customer.customerId || customer.id,
    receiver: customer.payee || customer.receiver,
    receiverBank: customer.receivingBank || customer.receiverBank,
    receiverAccounts: customer.receivingAccount || customer.receiverAccounts,
  } as CustomerInfo
}

/** Creates the card of the buyer. It is filled in when the user enters a phone number that the server knows. */
export function useBuyerCard(order: SaleOrderForm): FormCard<SaleOrderForm> {
  const { rows, ...card } = useSellerCard(order, {
    toFormFields: toBuyer,
    idField: 'customerId',
  }) as FormCard<SaleOrderForm>
  const required = '请输入客户姓名'
  return { ...card, rows: rows.map(row => (row.field === 'customerInfo.name' ? { ...row, required } : row)) }
}
