import type { Samples } from '.'

const photos = { carImgList: [{ code: 'front', name: '正前方', url: '/standin/picture/正前方.jpg' }] }

export default {
  'manageBackGroundCarImg/manageBackGroundCarImg': {
    query: { id: 5 },
    channelMessages: { DataCarImgList: photos },
  },
  'manageBlockLicensePlateCarImg/manageBlockLicensePlateCarImg': {
    query: { id: 5 },
    channelMessages: { DataCarImgList: photos },
  },
  'manageBlockLicensePlateTemplate/manageBlockLicensePlateTemplate': { query: { id: 5 } },
  'manageContractAccountConfirm/manageContractAccountConfirm': { query: { type: 3, businessId: 3 } },
  'manageContractEdit/manageContractEdit': {
    query: { contractType: 3, businessId: 3, account: '13900000000' },
  },
  'manageContractShare/manageContractShare': { query: { url: 'https://sign.example.com/c?a=1&b=2' } },
  'manageFinanceAdd/manageFinanceAdd': { query: { id: 1 } },
  'manageFinanceSelect/manageFinanceSelect': { query: { id: 1, storeId: 101 } },
  'manageFinanceDetail/manageFinanceDetail': { query: { id: 1 } },
  'manageFinanceCar/manageFinanceCar': { query: { id: 5, storeId: 101 } },
  'manageFinanceCarPreview/manageFinanceCarPreview': {
    query: {
      ...{ financeProductId: 1, financeProductName: '车贷分期', firstPaymentRatio: 30, mortgagePeriods: 12 },
      ...{ sellingPrice: 10, vehicleId: 5 },
    },
  },
  'manageApplyDetection/manageApplyDetection': { query: { id: 5 } },
  'manageAccidentReportShare/manageAccidentReportShare': { query: { id: 5, type: 8 } },
  'manageMarket/manageMarket': { query: { marketType: 'douyin' } },
} satisfies Samples
