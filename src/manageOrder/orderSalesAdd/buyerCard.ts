import type { FormCard, FormRow } from '@/blocks/form/formRows'
import { useSellerCard } from '@/blocks/form/sellerCard'
import type { CustomerInfo, FoundCustomer } from '@/common/api/types/customerManage'
import type { SaleOrderForm } from '@/common/api/types/orderManage'

/**
 * Converts a customer record to the fields that a sales order has for its buyer. `useCustomerLookup` adds the area
 * codes and the bank account.
 */
function toBuyer(customer: FoundCustomer): CustomerInfo {
  const buyer = {
    phone: customer.phone,
    name: customer.name,
    typeCode: customer.typeCode,
    idNumber: customer.idNumber,
    detailAddress: customer.detailAddress,
    companyName: customer.companyName,
    socialCreditCode: customer.socialCreditCode,
    provinceName: customer.provinceName,
    cityName: customer.cityName,
    areaName: customer.areaName,
    customerId: customer.customerId || customer.id,
  }
  return buyer
}

/**
 * Creates the part of the order form that contains the buyer. When the user enters the phone number of a known
 * customer, the other fields are filled in.
 */
export function useBuyerCard(order: SaleOrderForm): FormCard<SaleOrderForm> {
  const { rows, ...card } = useSellerCard(order, {
    toFormFields: toBuyer,
    idField: 'customerId',
  }) as FormCard<SaleOrderForm>
  /** Makes the name required. The card was made for sellers, whose name is optional. */
  const requireName = (row: FormRow<SaleOrderForm>) =>
    row.field === 'customerInfo.name' ? { ...row, required: '请输入客户姓名' } : row
  return { ...card, rows: rows.map(requireName) }
}
