/** The fields that the server always returns for each type of record, with null if they aren't set. */
const fieldNames = {
  purchaseLead: `id source provider regionId regionName storeId storeName followerId follower commission
    intentionLevel carType brandId brandName seriesId seriesName year modelId modelName mileage plateNumber
    licensingDate carBodyType carBodyColor expectedPrice remark customerId`,
  saleLead: `id source provider regionId regionName storeId storeName followerId followerName intentionLevel
    budgetBegin budgetEnd paymentMethod carType customerIntention expectedBuyTime intentionDescription
    focusPointOther licensingDate brandId brandName seriesId seriesName modelId modelName year customerId`,
  ticket: `id vin carName brandId brandName seriesId seriesName year modelId modelName plate plateProvinceId
    plateProvinceName plateCityId plateCityName registrationDate drivenDistance productionDate natureOfuse
    isEverRented exteriorColorId exteriorColorCode emissionStd njValidityPeriod jqxValidityPeriod
    syxValidityPeriod purchaseTaxStatus certificateStatus certificateChangeRecordList transfersCount
    customerPhone mentalPrice provider sourceStoreId sourceStoreName sourceCode storeId storeName followerId
    followerName valuationTime remark`,
  purchaseOrder: `id purchaseDate storeId storeName purchasePrice purchaseTypeSecond purchaseType isOffsetPrice
    replaceBrandId replaceBrandName replaceSeriesId replaceSeriesName replaceYear replaceModelId
    replaceModelName replaceSubsidy vin brandId brandName seriesId seriesName year modelId modelName`,
  saleOrder: `id saleTypeSecond saleType commission transferType sellingDate sellingPrice storeId storeName
    paymentType remark vehicleId financeProductId loanProduct loanTerm loanAmount monthlyInterestRate
    monthlyPaymentAmount`,
  car: `id carName exteriorColorCode sourceCode valuationTime productionDate vin brandId brandName seriesId
    seriesName year modelId modelName plate plateProvinceId plateProvinceName plateCityId plateCityName
    isRestrictedCity registrationDate natureOfuse isUsedToRent drivenDistance exteriorColorId emissionStd
    purchaseDate storeId storeName purchasePrice isEditPurchasePrice purchaseTypeSecond purchaseType
    isOffsetPrice replaceBrandId replaceBrandName replaceSeriesId replaceSeriesName replaceYear replaceModelId
    replaceModelName replaceSubsidy njValidityPeriod jqxValidityPeriod syxValidityPeriod purchaseTax
    certificateStatus certificateChangeRecordList transfersCount violationDeduction violationFine remark
    customerPhone`,
  customer: `id sourceCode sourceName provider storeId storeName headPortrait phone name nickname wxNumber
    wxUserOpenId wxUserUnionCode typeCode typeName gradeCode gradeName sex provinceCode provinceName cityCode
    cityName areaCode areaName detailAddress isImportance getStoreChannel standbyPhone introducerName
    introducerPhone idNumber companyName socialCreditCode birthday carAge occupation occupationName receiver
    receiverBank receiverAccounts vehicleUsePlace`,
  customerInfo: `id typeCode name phone wxNumber sex carAge idNumber companyName socialCreditCode receiver
    receiverBank receiverAccounts vehicleUsePlace provinceCode provinceName cityCode cityName areaCode areaName
    detailAddress`,
  carDetail: `detectionReportUrl athmPublishStatus detectionOrderStatus financialPlan isViewPurchaseRecord`,
  carMore: `brandModelNumber productionDate busType scrapDate isChangeStopwatch ownersType chairColor keyCount
    isHaveTools isHaveUseIllustrate isMaintenanceStrategy`,
  carInspection: `carName transfersCount transferStatus summary maintenanceReportUrl accidentReportUrl
    claimReportUrl`,
  carClosing: `extractArchivesDate registrationFileScanDate obsolescenceCertificateReclaimDate remark`,
  carLoan: `financeProductId financeProductName sellingPrice firstPaymentRatio firstPayment loanAmount
    mortgagePeriods monthlyPayment`,
  quotation: `loanProduct loanTerm firstPaymentAmount monthlyInterestRate monthlyPaymentAmount
    consultingServiceFee extendedWarrantyYear extendedWarrantyFee extendedWarrantyOther extendedWarrantyOtherFee
    decorationFee replacementVehicleName usedCarValuation`,
  contract: `isSigned contractNumber contractSignUrl`,
  staff: `email tel businessCardPosition`,
  user: `currSwitchTenantId deductMethod brandLogoUrl`,
  businessCard: `signature businessCardPosition businessCardStore businessCardAddress businessCardLongitude
    businessCardLatitude qrcodePic enterpriseQrcodePic`,
}

/** Adds the missing fields to a form or record with the value null, as the server does. Also completes its customer. */
export function addMissingFields<Form extends object>(kind: keyof typeof fieldNames, form: Form): Form {
  // The cast only allows reading fields by name. It makes no copy, so `values` and `form` are the
  // same object, and nothing below may assign to `values` if the caller's object is to stay
  // unchanged.
  const values = form as Record<string, unknown>
  // Splitting on any run of whitespace lets the lists above wrap over several indented lines. A
  // list must not begin or end with a space, because that would yield an empty name and so a field
  // called "". `??` replaces only null and undefined: a `commission` of 0 or a `remark` of ""
  // keeps its value, while a missing `mileage` becomes null. With `||`, those zeros and empty
  // texts would be lost.
  const knownFields = fieldNames[kind].split(/\s+/).map(name => [name, values[name] ?? null])
  // None of the lists contains `customerInfo`, so the line above never adds it. It is read
  // separately because it is a nested object with a list of its own, and a form without a customer
  // must not receive an invented one full of nulls.
  const { customerInfo } = values
  // The order of the spreads matters, since later ones win. The form comes first, so fields that
  // aren't in the list, such as `attentionCarIdList` of a sales lead, are kept. The listed fields
  // then overwrite it, which also turns an explicit undefined into null. The completed customer
  // comes last, or the incomplete one from the form would remain. The recursion ends at a customer
  // that has no `customerInfo` itself. The result is a new object, but other nested arrays and
  // objects are still shared with `form`.
  return {
    ...form,
    ...Object.fromEntries(knownFields),
    ...(customerInfo ? { customerInfo: addMissingFields('customerInfo', customerInfo) } : {}),
  }
}
