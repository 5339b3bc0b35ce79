/*
 * Supplies the starting data of the car form and describes its cards as data, without drawing
 * anything. `createNewCarForm` builds on `createEmptyFields`, which also stands alone for cars
 * that come from the server. `createCarFormCards` combines rows written here with rows from shared
 * helpers, the rows of the caller's `model` and the finished `seller` card. Many rows hold
 * functions instead of values, so their options, visibility and errors follow the current form and
 * store.
 */
import type { useCarModel } from '@/blocks/car/carModel'
import {
  createPaperworkRows,
  hasPlate,
  isMadeAfterRegistration,
  vehicleOfficeNote,
  createPlateCityRow,
  createPlateRow,
  createTradeInRows,
  createValidityRows,
} from '@/blocks/car/carRows'
import { createRowBuilder, type FormCard, type FormRow } from '@/blocks/form/formRows'
import type { CarForm } from '@/common/api/types/carManage'
import { isCityList, readioList } from '@/common/helpers/data'
import { createEmptyVideo } from '@/common/helpers/uploadVideo'
import { noPlateText } from '@/common/helpers/verification'
import { orDash } from '@/components/cards/format'
import { useCommonStore } from '@/store'

const row = createRowBuilder<CarForm>()

/** Returns empty values for the fields that the server may leave out of a car. */
export const createEmptyFields = () => ({
  carImgList: [],
  licenseImgList: [],
  otherImgList: [],
  certificateChangeRecordList: [],
  video: createEmptyVideo(),
  configs: { configItemList: [] },
  moreInfo: {},
  customerInfo: {},
  imageDeleteIds: [],
  storeName: '',
  remark: '',
})

/** Returns the form for a new car with its default values. */
export function createNewCarForm(): CarForm {
  // The spread has to come first, because later keys win: `certificateChangeRecordList` changes
  // from an empty list to `['1401']`, and the empty `customerInfo` is replaced by the full set of
  // blank fields. Placed last, the spread would wipe both.
  return {
    ...createEmptyFields(),
    carName: '',
    vin: '',
    plate: '',
    isRestrictedCity: 0,
    registrationDate: '',
    exteriorColorCode: '',
    sourceCode: '',
    valuationTime: '',
    productionDate: '',
    purchaseDate: '',
    purchaseType: '',
    purchaseTypeSecond: '',
    purchasePrice: '',
    isEditPurchasePrice: 1,
    isOffsetPrice: 1,
    certificateChangeRecordList: ['1401'],
    storeId: '',
    customerPhone: '',
    customerInfo: {
      typeCode: '1',
      source: '',
      customerName: '',
      phone: '',
      provider: '',
      provinceCode: '',
      provinceName: '',
      cityCode: '',
      cityName: '',
      areaCode: '',
      areaName: '',
      detailAddress: '',
      idNumber: '',
      mentalPrice: '',
      receiver: '',
      receiverBank: '',
      receiverAccounts: '',
      companyName: '',
      socialCreditCode: '',
    },
  }
}

type CarFormRow = FormRow<CarForm>

/** Returns the cards of the form in which the user adds or edits a car. */
export function createCarFormCards(
  form: CarForm,
  model: ReturnType<typeof useCarModel>,
  seller: FormCard<CarForm>,
): FormCard<CarForm>[] {
  // Rows read their lists through functions such as `() => common.colorList`. A list that the
  // store receives after the cards were created is therefore still found. Copying the lists into
  // constants here would freeze them.
  const common = useCommonStore()
  /** Creates a row for a whole number with a unit. */
  const createIntegerRow = (
    field: CarFormRow['field'],
    label: string,
    unit: string,
    options: Partial<CarFormRow> = {},
  ): CarFormRow => row.integer(field, label, { unit, ...options })
  // The order of this array is the order of the cards. Rows that are spread in from helpers are
  // created once per call, so anything that must react to later input has to sit inside a function
  // of the row.
  return [
    { title: '上传附件', rows: [row.custom('carImgList', { required: '请上传车辆图片' })] },
    {
      title: '车辆信息',
      note: vehicleOfficeNote,
      rows: [
        ...model.rows,
        createPlateRow(),
        createPlateCityRow(),
        row.buttons('isRestrictedCity', '是否限购城市', {
          // `optionKeys` names the properties that hold the label and the value in the entries of
          // `isCityList`.
          options: () => isCityList,
          optionKeys: { label: 'name', value: 'value' },
        }),
        row.date('registrationDate', '注册日期', {
          // Visibility and being required are separate decisions: `when` compares the plate with
          // `noPlateText`, while `required` asks `hasPlate`.
          when: ({ plate }) => plate !== noPlateText,
          // Gives either `false`, which means not required, or the error text. The parameter hides
          // the outer `form`, so the check uses the form that the row is given.
          required: form => hasPlate(form) && '请选择注册日期',
          // The first argument is the row's own value, but the check needs two dates, so it takes
          // the whole form. A car made in May 2020 and registered in March 2020 gets this error.
          validate: (_, form) => isMadeAfterRegistration(form) && '注册日期不可小于出厂日期',
        }),
        row.buttons('natureOfuse', '使用性质', { options: () => common.natureOfUse }),
        row.single('isUsedToRent', '曾经为租赁或汽车服务公司车辆', { options: () => readioList }),
        createIntegerRow('drivenDistance', '表显里程', '公里', { max: 8, required: '请输入表显里程' }),
        row.color('exteriorColorId', '车身颜色', { options: () => common.colorList }),
        row.single('emissionStd', '排放标准', { options: () => common.emissionStandard }),
      ],
    },
    {
      title: '采购信息',
      rows: [
        row.date('purchaseDate', '采购日期', { required: true }),
        row.store('storeId', '大区门店', { required: true }),
        createIntegerRow('purchasePrice', '采购价格', '元', {
          required: '请输入采购价格',
          // A new car starts with `isEditPurchasePrice: 1`, so this gives `false` and the price
          // stays editable. With 0, or if the server leaves the flag out, the row shows the price
          // as text.
          getReadOnlyText: ({ isEditPurchasePrice, purchasePrice }) =>
            !isEditPurchasePrice && orDash(purchasePrice, '元'),
        }),
        row.cascade('purchaseTypeSecond', '收购类型', { options: () => common.purchaseType, required: true }),
        ...createTradeInRows(form, model.modelPicker),
      ],
    },
    {
      title: '手续信息',
      rows: [
        ...createValidityRows(),
        row.single('purchaseTax', '购置税', { options: () => common.purchaseTaxStatus }),
        ...createPaperworkRows(),
        createIntegerRow('violationDeduction', '违规扣分', '分'),
        createIntegerRow('violationFine', '违规罚款', '元'),
      ],
    },
    { rows: [row.custom('moreInfo')] },
    seller,
    { title: '备注', rows: [row.multiline('remark', { max: 300, showsCharactersLeft: true })] },
  ]
}
