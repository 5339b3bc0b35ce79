import type { Samples } from '.'

const photo = '/standin/picture/car/sedan-c8ccd0/front.jpg'
const sharedCars = [
  { id: 4, name: '奔驰E级 2019款', firstImage: photo, images: [photo] },
  { id: 5, name: '奥迪A4L 2023款', suggestedSellingPrice: '24.9万', images: [] },
]

export default {
  'carAddOffer/carAddOffer': {
    query: { carid: 7, carInfo: { id: 7, name: '大众途观L 2024款', vin: 'LSV6A24G0RN362745' } },
  },
  'carAddOffer/carAddOfferDetail': { query: { id: 1 } },
  'carAddOffer/carAddOfferShare': { query: { id: 1 } },
  'carAdd/carAdd': { query: { id: 5 } },
  'carAdd/carAddMore': { query: { id: 5 } },
  'carCaseHandle/carCaseHandleDetail': { query: { id: 9 } },
  'carDetail/carDetail': { query: { id: 5 } },
  'carList/carList': { query: { status: 1, typeCode: 'stock_manage' } },
  'carList/carShareList': { query: { status: 1, typeCode: 'stock_manage' } },
  'carList/carShareListSelect': { query: { status: 1, typeCode: 'stock_manage' } },
  'carShare/carShareMulti': {
    channelMessages: { acceptShareMultiDetail: sharedCars },
  },
  'carShare/specialCarShare': {
    query: { templateid: 52 },
    channelMessages: { acceptShareSpecialList: sharedCars },
  },
  'carShare/carShareChangeMultiCarImg': {
    channelMessages: { selectedCarImgList: { carImgList: sharedCars } },
  },
  'carShare/carShareList': {
    channelMessages: { acceptShareCarList: { searchFilter: { stockStatus: '1' }, carList: sharedCars } },
  },
  'carShare/carShareSingle': {
    channelMessages: { acceptShareDetail: { id: 5, name: '奥迪A4L 2023款', images: [] } },
  },
  'carShare/carShareChangeSingleCarImg': {
    query: { vehicleIds: 5 },
    channelMessages: { selectedCarImgList: { carImgList: [], pictureCount: 8, type: 'multi' } },
  },
  'carSendOutAuction/carSendOutAuction': { query: { id: 2 } },
  'carPickUp/carPickUp': { query: { no: 88000008 } },
  'carCostApply/carCostApply': { query: { carid: 4, id: 4 } },
  'carCostDetail/carCostDetail': { query: { id: 4 } },
  'carGrossProfitDetail/carGrossProfitDetail': { query: { id: 4 } },
  'carSalesPricing/carSalePricedetail': {
    query: {
      detail: { status: 1, suggestedSellingTypeName: '零售', suggestedSellingPrice: 98000, operator: '陈立' },
    },
  },
  'carSalesPricing/carSalesPricing': { query: { id: 4 } },
  'carSalesPricing/carSameGroup': { query: { vehicleId: 4, brandName: '宝马', seriesName: '宝马3系' } },
  'carServicingRecord/carServicingRecord': { query: { id: 4 } },
  'carServicingRecord/carServicingRecordItem': { query: { carid: 4 } },
  'carOpportunityDetail/carOpportunityDetail': { query: { userid: 3, carid: 5 } },
  'carOwnerInfo/carOwnerInfo': { query: { id: 5 } },
  'carVideo/carVideo': { query: { id: 5 } },
  'carAssessDetection/carAssessDetection': { query: { id: 5 } },
  'carDetection/carDetection': { query: { url: 'http://127.0.0.1:1/' } },
  'carInspectionDispatch/carInspectionDispatch': {
    query: { data: { id: 5, name: '奥迪A4L 2023款', plate: '浙A12345', suggestedSellingType: 0 } },
  },
  'carAuthentication/carAuthentication': { query: { id: 4, authentication: true } },
  'carAuthentication/carAuthenticationAdd': { query: { id: 4 } },
  'carAuthentication/carAuthenticationTag': { query: { id: 4, type: 'SPB' } },
  'carAuthentication/carAuthenticationTagAdd': { query: { id: 4, type: 'SPB' } },
  'carCaseHandle/carCaseHandle': { query: { id: 7 } },
  'carOverdueRemark/carOverdueRemark': { query: { carid: 26 } },
  'carOverdueRemark/carOverdueRemarkAdd': { query: { carid: 26 } },
  'carPutOnShelf/carPutOnShelf': { query: { id: 4 } },
  'carPutOnShelf/carPutOnShelfDetail': { query: { id: 1 } },
  'carTransferDetail/carTransferAdd': { query: { carid: 4, type: 1 } },
  'carTransferDetail/carTransferDetail': { query: { id: 4, tabType: 1 } },
} satisfies Samples
