/*
 * Describes the form that sends a car to the auction: its starting values and the cards of rows
 * that edit them. `createAuctionForm` fills every field so that a request is complete from the
 * start, and `createAuctionFormCards` lists the rows with their options and rules. Many rules are
 * callbacks that receive the form, so flags such as `isFeeShow` or `isSessionRequired` and values
 * such as `auctionMode` decide which rows appear. Validation callbacks return a message if a value
 * is wrong and false if it is right. The `form` argument must be the object that the user edits,
 * because locating an address writes to it directly.
 */
import {
  createPaperworkRows,
  hasPlate,
  vehicleOfficeNote,
  createPlateCityRow,
  createPlateRow,
  createValidityRows,
} from '@/blocks/car/carRows'
import { areaIdFields, createRowBuilder, type FormCard } from '@/blocks/form/formRows'
import type { RecordSource } from '@/blocks/record/record'
import { AuctionMode, type AuctionForm, type AuctionSession } from '@/common/api/types/auctionManage'
import type { DictionaryItem } from '@/common/api/types/configManage'
import { auctionModeList, isCityList, ownerTypeList, readioList } from '@/common/helpers/data'
import { createEmptyVideo } from '@/common/helpers/uploadVideo'
import { noPlateText } from '@/common/helpers/verification'
import { orDash } from '@/components/cards/format'
import { useCommonStore } from '@/store'

/** The empty values of the form. The server needs all of these fields, even if the user hasn't filled them in. */
const emptyFields = {
  brandId: '',
  brandName: '',
  seriesId: '',
  seriesName: '',
  year: '',
  modelId: '',
  modelName: '',
  plateProvinceId: '',
  plateProvinceName: '',
  plateCityId: '',
  plateCityName: '',
  provinceId: '',
  provinceName: '',
  cityId: '',
  cityName: '',
  areaId: '',
  areaName: '',
  detailAddress: '',
  registrationDate: '',
  productionDate: '',
  scrapDate: '',
  njValidityPeriod: '',
  jqxValidityPeriod: '',
  syxValidityPeriod: '',
  natureOfuse: '',
  drivenDistance: '',
  exteriorColorId: '',
  carTypeId: '',
  emissionStd: '',
  purchaseTax: '',
  certificateStatus: '',
  certificateDescription: '',
  transfersCount: '',
  violationDeduction: '',
  violationFine: '',
  ownersType: '',
  chairColor: '',
  keyCount: '',
  isHaveTools: '',
  transferFee: '',
  transferFileFee: '',
  transferDeposit: '',
  isUsedToRent: null,
  busType: null,
  isChangeStopwatch: null,
  isHaveUseIllustrate: null,
  isMaintenanceStrategy: null,
}

/** Returns the values that the form contains until the car has loaded. */
export const createAuctionForm = (vehicleId: string): AuctionForm => ({
  ...emptyFields,
  vehicleId,
  carImgList: [],
  licenseImgList: [],
  otherImgList: [],
  imageDeleteIds: [],
  video: createEmptyVideo(),
  vin: '',
  plate: '',
  isRestrictedCity: 0,
  certificateChangeRecordList: ['1401'],
  auctionMode: AuctionMode.normal,
  isAuctionFailToBuyOut: 0,
  auctionSessionID: '',
})

/**
 * Bound to `AuctionForm`, so that the compiler can check the field names and the callbacks of the
 * rows below against the form.
 */
const row = createRowBuilder<AuctionForm>()
/** Creates a required row for a whole number with a unit. */
const createIntegerRow = (
  field: 'violationDeduction' | 'violationFine' | 'keyCount',
  label: string,
  unit: string,
) => row.integer(field, label, { unit, required: true })
/** Creates a row for a fee. The server decides whether the fee is shown, and whether the user can change it. */
const createFeeRow = (
  field: 'transferFee' | 'transferFileFee' | 'transferDeposit',
  label: string,
  visibilityField: 'isFeeShow' | 'isDepositShow',
  editabilityField: 'isFeeEdit' | 'isDepositEdit',
) =>
  row.decimal(field, label, {
    unit: '元',
    showsRequiredMark: true,
    // A missing flag counts as false, so the fee stays hidden until the form has a truthy flag.
    when: form => !!form[visibilityField],
    required: true,
    // Gives false if the fee may be edited, and otherwise the text that replaces the input. The
    // flag is read from the form on each call, so the row can switch between both states.
    getReadOnlyText: form => !form[editabilityField] && orDash(form[field], '元'),
  })

/**
 * Returns the cards of the form that sends a car to the auction. The form has no prices: the auction uses the prices of
 * the sale pricing.
 */
export function createAuctionFormCards(
  form: AuctionForm,
  optionLists: { bodyTypes: RecordSource<DictionaryItem[]>; auctionSessionList: AuctionSession[] },
): FormCard<AuctionForm>[] {
  // The option lists of the store are read inside arrow functions further down, not copied here. A
  // list that is assigned later is therefore found when a row asks for its options.
  const common = useCommonStore()
  // Shared by the rows with a plain yes or no answer. `as const` keeps the type of `required` at
  // the literal `true`; without it, it would widen to boolean.
  const requiredYesNo = { options: () => readioList, required: true as const }
  return [
    {
      title: '上传附件',
      rows: [
        row.custom('carImgList', {
          required: '请上传车辆图片',
          // The row belongs to the car photos, but this check covers the photos of the paperwork,
          // which have no row of their own. With no such photo it returns the message, with two it
          // returns false.
          validate: (_, { licenseImgList }) => !licenseImgList.length && '请上传手续照片',
        }),
      ],
    },
    {
      title: '车辆信息',
      rows: [
        row.custom('vin', 'VIN码', { required: '请填写VIN码' }),
        row.custom('brandName', '品牌车型', { required: '请选择品牌车型' }),
        createPlateRow(),
        createPlateCityRow(),
        row.buttons('isRestrictedCity', '是否限购城市', {
          options: () => isCityList,
          optionKeys: { label: 'name', value: 'value' },
          required: true,
        }),
        row.date('registrationDate', '注册日期', {
          // Only the exact text for a car without a plate hides the row. While the plate is still
          // empty, the row stays visible.
          when: ({ plate }) => plate !== noPlateText,
          // The requirement has its own condition, `hasPlate`, and gives either the message or
          // false.
          required: form => hasPlate(form) && '请选择注册日期',
        }),
        row.buttons('natureOfuse', '使用性质', { options: () => common.natureOfUse, required: true }),
        row.single('isUsedToRent', '曾经为租赁或汽车服务公司车辆', requiredYesNo),
        row.integer('drivenDistance', '表显里程', {
          unit: '公里',
          required: true,
          // The comparison is negated so that text that isn't a number fails too: "abc" becomes
          // NaN, which isn't greater than zero. "0" and an empty text also give the message, while
          // "12" gives false.
          validate: (distance: string) => !(Number(distance) > 0) && '表显里程必须大于零',
        }),
        row.color('exteriorColorId', '车身颜色', { options: () => common.colorList, required: true }),
        row.single('carTypeId', '车身类型', { optionSource: optionLists.bodyTypes }),
        row.single('emissionStd', '排放标准', {
          options: () => common.emissionStandard,
          required: true,
          note: vehicleOfficeNote,
        }),
      ],
    },
    {
      title: '手续信息',
      rows: [
        ...createValidityRows(true),
        row.single('purchaseTax', '购置税', { options: () => common.purchaseTaxStatus, required: true }),
        ...createPaperworkRows(true),
        createIntegerRow('violationDeduction', '违规扣分', '分'),
        createIntegerRow('violationFine', '违规罚款', '元'),
      ],
    },
    {
      title: '更多信息',
      rows: [
        row.date('productionDate', '出厂日期', { required: true }),
        row.buttons('busType', '客车类型', { options: () => common.busType, required: true }),
        row.date('scrapDate', '强制报废日期'),
        row.single('isChangeStopwatch', '码表是否改动', requiredYesNo),
        row.single('ownersType', '车主类型', { options: () => ownerTypeList, required: true }),
        row.color('chairColor', '座椅颜色', { options: () => common.colorList, required: true }),
        createIntegerRow('keyCount', '车辆钥匙', '把'),
        row.single('isHaveTools', '随车工具', requiredYesNo),
        row.single('isHaveUseIllustrate', '车辆使用说明', requiredYesNo),
        row.single('isMaintenanceStrategy', '车辆保养手册', requiredYesNo),
        row.single('auctionMode', '发拍模式', {
          options: () => auctionModeList,
          // The form starts with `AuctionMode.normal`, so there is a mode even if this row is
          // never shown.
          when: ({ isShowAuctionMode }) => !!isShowAuctionMode,
          showsRequiredMark: true,
        }),
        row.switch('isAuctionFailToBuyOut', '流拍自动转一口价', {
          // Needs both the flag and the normal mode. `Number` is needed because the strict
          // comparison would fail for a mode that is stored as text.
          when: ({ isAuctionFailToBuyOutShow, auctionMode }) =>
            !!isAuctionFailToBuyOutShow && Number(auctionMode) === AuctionMode.normal,
        }),
      ],
    },
    {
      title: '看车信息',
      rows: [
        row.city('provinceId', '看车省市', {
          placeholder: '看车省市',
          level: '3',
          required: true,
          areaFields: areaIdFields,
        }),
        row.multiline('detailAddress', '看车地址', {
          max: 200,
          required: true,
          // Writes to the `form` argument, not to a form passed to the callback. If the caller
          // replaced its form with another object, the address would still go to the old one.
          onLocate: address => (form.detailAddress = address),
        }),
        row.single('auctionSessionID', '场次名称', {
          // The list is looked up in `optionLists` on each call, so the caller can replace
          // `auctionSessionList` after the cards have been created.
          options: () => optionLists.auctionSessionList,
          optionKeys: { label: 'auctionSessionName', value: 'auctionSessionID' },
          // An auction at a fixed price at night has no session to choose, even if the flag is
          // set. In the other modes the flag alone decides, and a visible row must be filled in.
          when: ({ isSessionRequired, auctionMode }) =>
            !!isSessionRequired && Number(auctionMode) !== AuctionMode.fixedPriceAtNight,
          required: '请选择场次',
        }),
      ],
    },
    {
      title: '过户',
      rows: [
        row.multiline('certificateDescription', '过户要求', { max: 300, showsCharactersLeft: true }),
        createFeeRow('transferFee', '本市过户费', 'isFeeShow', 'isFeeEdit'),
        createFeeRow('transferFileFee', '转籍提档费用', 'isFeeShow', 'isFeeEdit'),
        createFeeRow('transferDeposit', '过户保证金', 'isDepositShow', 'isDepositEdit'),
      ],
    },
  ]
}
