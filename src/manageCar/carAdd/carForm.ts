import type { Ref } from 'vue'
import { rowsFor, type FormCard, type FormRow } from '@/blocks/form/formRows'
import type { CarForm } from '@/common/api/types/carManage'
import { isCityList, readioList } from '@/common/helpers/data'
import { dateFormat } from '@/common/helpers/tools'
import { checkCarNum, checkVIN, noPlate } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'

const row = rowsFor<CarForm>()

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
  const amount = (field: Row['field'], label: string, unit: string, more: Partial<Row> = {}): Row =>
    row.whole(field, label, { unit, ...more })
  return [
    { title: '上传附件', rows: [row.own('carImgList', { required: '请上传车辆图片' })] },
    {
      title: '车辆信息',
      note: office,
      rows: [
        row.own('vin', 'VIN码', {
          required: '请填写VIN码',
          rule: (vin: string) => !checkVIN(vin) && '请输入正确VIN码',
        }),
        row.tap('brandName', '品牌车型', { required: true, text: doing.shownModel, tap: doing.selectBrand }),
        row.tap('configs', '车辆配置', {
          text: () => (doing.isConfigEnter.value ? '已录入' : ''),
          placeholder: '未录入',
          tap: doing.goToCarConfig,
        }),
        row.own('plate', '车牌号码', {
          required: '请输入车牌',
          rule: (plate: string, form) => hasPlate(form) && !checkCarNum(plate) && '亲，车牌格式不对哦',
          note: '*车辆提档过程中无车牌请填写“无”，新车未上牌请勾选未上牌',
        }),
        row.city('plateCityId', '车牌所属地', {
          placeholder: '车牌所属地',
          level: '2',
          required: form => hasPlate(form) && '请选择车牌所属地',
          place: {
            provinceCode: 'plateProvinceId',
            provinceName: 'plateProvinceName',
            cityCode: 'plateCityId',
            cityName: 'plateCityName',
          },
        }),
        row.buttons('isRestrictedCity', '是否限购城市', {
          options: () => isCityList,
          keys: { label: 'name', value: 'value' },
        }),
        row.date('registrationDate', '注册日期', {
          when: ({ plate }) => plate !== noPlate,
          required: form => hasPlate(form) && '请选择注册日期',
          rule: (_, form) => isMadeLater(form) && '注册日期不可小于出厂日期',
        }),
        row.buttons('natureOfuse', '使用性质', { options: () => common.natureOfUse }),
        row.single('isUsedToRent', '曾经为租赁或汽车服务公司车辆', { options: () => readioList }),
        amount('drivenDistance', '表显里程', '公里', { max: 8, required: '请输入表显里程' }),
        row.colour('exteriorColorId', '车身颜色', { options: () => common.colorList }),
        row.single('emissionStd', '排放标准', { options: () => common.emissionStandard }),
      ],
    },
    {
      title: '采购信息',
      rows: [
        row.date('purchaseDate', '采购日期', { required: true }),
        row.store('storeId', '大区门店', { required: true }),
        amount('purchasePrice', '采购价格', '元', {
          required: ({ isEditPurchasePrice }) => !!isEditPurchasePrice && '请输入采购价格',
        }),
        row.cascade('purchaseTypeSecond', '收购类型', {
          options: () => common.purchaseType,
          required: '请选择采购类型',
        }),
        row.buttons('isOffsetPrice', '是否抵充车款', {
          options: () => readioList,
          when: isTradeIn,
          starred: true,
        }),
        row.tap('replaceModelName', '置换车型', {
          when: isTradeIn,
          required: true,
          text: ({ replaceBrandName, replaceSeriesName, replaceModelName }) =>
            [replaceBrandName, replaceSeriesName, replaceModelName].filter(Boolean).join(' '),
          tap: doing.selectReplaced,
        }),
        amount('replaceSubsidy', '厂商置换补贴', '元', { when: isTradeIn }),
      ],
    },
    {
      title: '手续信息',
      rows: [
        row.date('njValidityPeriod', '年检有效期'),
        row.date('jqxValidityPeriod', '交强险有效期'),
        row.date('syxValidityPeriod', '商业险有效期'),
        row.single('purchaseTax', '购置税', { options: () => common.purchaseTaxStatus }),
        row.single('certificateStatus', '办证状态', {
          options: () => common.certificateProcessingStatus,
          note: office,
        }),
        row.multiple('certificateChangeRecordList', '产证变更记录', {
          options: () => common.certificateChange,
        }),
        amount('transfersCount', '过户次数', '次', {
          when: ({ certificateChangeRecordList }) =>
            !!certificateChangeRecordList?.map(String).includes('1402'),
        }),
        amount('violationDeduction', '违规扣分', '分'),
        amount('violationFine', '违规罚款', '元'),
      ],
    },
    { rows: [row.own('moreInfo')] },
    seller,
    { title: '备注', rows: [row.long('remark', { max: 300, counted: true })] },
  ]
}
