import type { Ref } from 'vue'
import type { FormCard, FormRow } from '@/blocks/form/formRows'
import type { CarForm } from '@/common/api/types/carManage'
import { isCityList, readioList } from '@/common/helpers/data'
import { dateFormat } from '@/common/helpers/tools'
import { checkCarNum, checkVIN, noPlate } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'

/** A car may be without a plate for now, or have none at all: then nothing about the plate is asked. */
type Dates = Partial<Record<'plate' | 'productionDate' | 'registrationDate', string>>
const hasPlate = ({ plate }: Dates) => plate !== noPlate && plate !== '无'

/** No car is registered before it is made. */
export function isMadeLater(car: Dates) {
  const [made = '', registered = ''] = [car.productionDate, car.registrationDate].map(date =>
    dateFormat('YYYYmmdd', date),
  )
  return hasPlate(car) && !!registered && made > registered
}

const isTradeIn = ({ purchaseTypeSecond }: CarForm) => ['0101', '0102'].includes(String(purchaseTypeSecond))

/** What a stored car may lack. */
export const emptyParts = () => ({
  carImgList: [],
  licenseImgList: [],
  otherImgList: [],
  certificateChangeRecordList: [],
  video: { id: 0, vehicleId: 0, videoId: '', coverUrl: '', videoUrl: '' },
  configs: { configItemList: [] },
  moreInfo: {},
  customerInfo: {},
  imageDeleteIds: [],
  storeName: '',
  remark: '',
})

export function newCarForm(): CarForm {
  return {
    ...emptyParts(),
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

interface Doing {
  selectBrand(): unknown
  selectReplaced(): unknown
  goToCarConfig(): unknown
  shownModel(form: CarForm): string
  isConfigEnter: Ref<boolean>
}

type Row = FormRow<CarForm>

/** The car form, card by card. */
export function carFormCards(doing: Doing, seller: FormCard<CarForm>): FormCard<CarForm>[] {
  const common = useCommonStore()
  const office = '*最终以当地车管所为准'
  const amount = (field: Row['field'], label: string, unit: string, more: Partial<Row> = {}): Row => ({
    field,
    label,
    control: 'whole',
    unit,
    ...more,
  })
  return [
    { title: '上传附件', rows: [{ field: 'carImgList', control: 'own', required: '请上传车辆图片' }] },
    {
      title: '车辆信息',
      note: office,
      rows: [
        {
          field: 'vin',
          label: 'VIN码',
          control: 'own',
          required: '请填写VIN码',
          rule: (vin: string) => !checkVIN(vin) && '请输入正确VIN码',
        },
        {
          field: 'brandName',
          label: '品牌车型',
          control: 'tap',
          required: '请选择品牌车型',
          text: doing.shownModel,
          tap: doing.selectBrand,
        },
        {
          field: 'configs',
          label: '车辆配置',
          control: 'tap',
          text: () => (doing.isConfigEnter.value ? '已录入' : ''),
          placeholder: '未录入',
          tap: doing.goToCarConfig,
        },
        {
          field: 'plate',
          label: '车牌号码',
          control: 'own',
          required: '请输入车牌',
          rule: (plate: string, form) => hasPlate(form) && !checkCarNum(plate) && '亲，车牌格式不对哦',
          note: '*车辆提档过程中无车牌请填写“无”，新车未上牌请勾选未上牌',
        },
        {
          field: 'plateCityId',
          label: '车牌所属地',
          control: 'city',
          placeholder: '车牌所属地',
          level: '2',
          required: form => hasPlate(form) && '请选择车牌所属地',
          place: {
            provinceCode: 'plateProvinceId',
            provinceName: 'plateProvinceName',
            cityCode: 'plateCityId',
            cityName: 'plateCityName',
          },
        },
        {
          field: 'isRestrictedCity',
          label: '是否限购城市',
          control: 'buttons',
          options: () => isCityList,
          keys: { label: 'name', value: 'value' },
        },
        {
          field: 'registrationDate',
          label: '注册日期',
          control: 'date',
          when: ({ plate }) => plate !== noPlate,
          required: form => hasPlate(form) && '请选择注册日期',
          rule: (_, form) => isMadeLater(form) && '注册日期不可小于出厂日期',
        },
        { field: 'natureOfuse', label: '使用性质', control: 'buttons', options: () => common.natureOfUse },
        {
          field: 'isUsedToRent',
          label: '曾经为租赁或汽车服务公司车辆',
          control: 'single',
          options: () => readioList,
        },
        amount('drivenDistance', '表显里程', '公里', { max: 8, required: '请输入表显里程' }),
        { field: 'exteriorColorId', label: '车身颜色', control: 'colour', options: () => common.colorList },
        {
          field: 'emissionStd',
          label: '排放标准',
          control: 'single',
          options: () => common.emissionStandard,
        },
      ],
    },
    {
      title: '采购信息',
      rows: [
        { field: 'purchaseDate', label: '采购日期', control: 'date', required: '请选择采购日期' },
        { field: 'storeId', label: '大区门店', control: 'store', required: '请选择大区门店' },
        amount('purchasePrice', '采购价格', '元', {
          required: ({ isEditPurchasePrice }) => !!isEditPurchasePrice && '请输入采购价格',
        }),
        {
          field: 'purchaseTypeSecond',
          label: '收购类型',
          control: 'cascade',
          options: () => common.purchaseType,
          required: '请选择采购类型',
        },
        {
          field: 'isOffsetPrice',
          label: '是否抵充车款',
          control: 'buttons',
          options: () => readioList,
          when: isTradeIn,
          starred: true,
        },
        {
          field: 'replaceModelName',
          label: '置换车型',
          control: 'tap',
          when: isTradeIn,
          required: '请选择置换车型',
          text: ({ replaceBrandName, replaceSeriesName, replaceModelName }) =>
            [replaceBrandName, replaceSeriesName, replaceModelName].filter(Boolean).join(' '),
          tap: doing.selectReplaced,
        },
        amount('replaceSubsidy', '厂商置换补贴', '元', { when: isTradeIn }),
      ],
    },
    {
      title: '手续信息',
      rows: [
        { field: 'njValidityPeriod', label: '年检有效期', control: 'date' },
        { field: 'jqxValidityPeriod', label: '交强险有效期', control: 'date' },
        { field: 'syxValidityPeriod', label: '商业险有效期', control: 'date' },
        { field: 'purchaseTax', label: '购置税', control: 'single', options: () => common.purchaseTaxStatus },
        {
          field: 'certificateStatus',
          label: '办证状态',
          control: 'single',
          options: () => common.certificateProcessingStatus,
          note: office,
        },
        {
          field: 'certificateChangeRecordList',
          label: '产证变更记录',
          control: 'multiple',
          options: () => common.certificateChange,
        },
        amount('transfersCount', '过户次数', '次', {
          when: ({ certificateChangeRecordList }) =>
            !!certificateChangeRecordList?.map(String).includes('1402'),
        }),
        amount('violationDeduction', '违规扣分', '分'),
        amount('violationFine', '违规罚款', '元'),
      ],
    },
    { rows: [{ field: 'moreInfo', control: 'own' }] },
    seller,
    { title: '备注', rows: [{ field: 'remark', control: 'long', max: 300, counted: true }] },
  ]
}
