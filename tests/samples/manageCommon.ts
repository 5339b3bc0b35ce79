import type { Samples } from '.'

export default {
  'commonCalendar/commonCalendar': { query: { startDate: '2026-01-01', endDate: '2026-01-31', type: 'all' } },
  'commonCustomerDetail/commonCustomerDetail': { query: { id: 3, type: 'purchaseClue' } },
  'commonDistribute/commonDistribute': { query: { id: 3, perm: 'purchase_lead:distribute' } },
  'commonIntendedModel/commonIntendedModel': { query: { type: 1 } },
  'commonMessagePopup/commonMessagePopup': { query: { param: { typeName: '成交率', list: [{ tip: '' }] } } },
  'commonCarParameter/commonCarParameter': { query: { modelid: 106220, isPerm: 1 } },
  'commonChooseStore/commonChooseStoreMultiple': { channelMessages: { acceptDataStoreList: [] } },
  'commonFilterList/commonFilterList': {
    query: {
      listId: 1,
      typeCode: 'stock_manage',
      // The app doesn't know the type "input_number". It must skip this field and show the other one.
      filterFields: [
        { fieldId: 1, fieldName: 'vin', fieldLabel: 'VIN码', fieldType: 'input' },
        { fieldId: 2, fieldName: 'count', fieldLabel: '次数', fieldType: 'input_number' },
      ],
    },
  },
  'commonImgPreview/commonImgPreview': {
    channelMessages: {
      acceptDataFromOpenerPage: {
        urls: ['/standin/picture/采购合同.jpg'],
        title: '采购订单资料图片',
        index: 0,
      },
    },
  },
  'commonImgPreviewChange/commonImgPreviewChange': {
    channelMessages: { CarImgListChangeList: { urls: [{ url: '/standin/picture/左前45度.jpg' }], index: 0 } },
  },
  'commonImgUpload/commonCarImgSort': {
    query: { hid: 0 },
    channelMessages: {
      acceptDataFromUploadImage: [{ code: 'front', name: '正前方', url: '/standin/picture/正前方.jpg' }],
    },
  },
  'commonImgUpload/commonCarVideoUpload': { query: { id: 5 } },
  'commonSelectBrand/commonSelectSeries': { query: { brandId: 1 } },
  'commonSelectBrand/commonSelectYear': { query: { brandId: 1, seriesId: 101 } },
  'commonSelectBrand/commonSelectModel': { query: { brandId: 1, seriesId: 101, year: 2024 } },
  'commonConfigure/commonConfigureList': { query: { typeCode: 'stock_manage' } },
  'commonConfigure/commonConfigureListAdd': { query: { typeCode: 'stock_manage', listId: 2 } },
  'commonConfigure/commonConfigureFieldsDisplay': {
    query: {
      displayDetail: { selectedFields: [{ fieldId: 1, fieldLabel: '车身颜色' }], unselectedFields: [] },
    },
  },
  'commonConfigure/commonConfigureFilterFields': {
    query: { filterFields: [{ fieldId: 1, fieldName: 'vin', fieldLabel: 'VIN码', fieldType: 'input' }] },
  },
  'commonConfigure/commonConfigureFilterFieldsSet': { query: { typeCode: 'stock_manage', listId: 2 } },
  'commonConfigure/commonConfigureSort': { query: { typeCode: 'stock_manage' } },
  'commonConfigure/commonConfigureSortOrder': { query: { sortFields: [{ name: '库龄' }] } },
  'commonConfigure/commonConfigureCarStatus': { query: { statusList: [{ label: '在库', value: 1 }] } },
  'commonImgUpload/commonCarImgEditPaintOne': { query: { url: '/standin/picture/paper/1.jpg' } },
  'commonImgUpload/commonCarImgEditPaint': { query: { url: '/standin/picture/paper/1.jpg' } },
  'commonImgUpload/commonCarImgEditCrop': { query: { url: '/standin/picture/paper/1.jpg' } },
  'commonVideoPlay/commonVideoPlay': { query: { videoId: 'video-1' } },
  'commonCarDetection/commonCarDetection': { query: { type: 'vehicle', id: 3 } },
  'commonCarDetection/commonCarDetectionItem': { query: { type: 'ticket', id: 3, areaid: 5 } },
  'commonCarDetection/commonCarDetectionReport': {
    query: { type: 'vehicle', id: 3, url: 'http://127.0.0.1:1/' },
  },
} satisfies Samples
