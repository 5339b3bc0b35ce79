import type { CarForm } from '@/common/api/types/carManage'
import { readioList } from '@/common/helpers/data'
import { dateFormat } from '@/common/helpers/tools'
import { checkCarNum, noPlateText } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'
import { carModelFields } from '../form/brandModel'
import { createRowBuilder, type FormRow } from '../form/formRows'
import type { useCarModelPicker } from '../form/modelPicker'
import { isTradeIn } from './carInfoRows'

/** What the forms for cars have in common, wherever the car is on its way. */
type Car = Partial<
  Pick<
    CarForm,
    | 'plate'
    | 'plateProvinceId'
    | 'plateProvinceName'
    | 'plateCityId'
    | 'plateCityName'
    | 'njValidityPeriod'
    | 'jqxValidityPeriod'
    | 'syxValidityPeriod'
    | 'certificateStatus'
    | 'certificateChangeRecordList'
    | 'transfersCount'
  >
>
type Rows = FormRow<Car>[]

const row = createRowBuilder<Car>()

export const vehicleOfficeNote = '*最终以当地车管所为准'

type Dates = Partial<Record<'plate' | 'productionDate' | 'registrationDate', string>>

/** A new car has no plate yet, another may be without one for now: then nothing about the plate is asked. */
export const hasPlate = ({ plate }: Dates) => plate !== noPlateText && plate !== '无'

/** No car is registered before it is made. */
export function isMadeAfterRegistration(car: Dates): boolean {
  const [made = '', registered = ''] = [car.productionDate, car.registrationDate].map(date =>
    dateFormat('YYYYmmdd', date),
  )
  return hasPlate(car) && !!registered && made > registered
}

export const createPlateRow = (missing = '请输入车牌', wrong = '亲，车牌格式不对哦') =>
  row.custom('plate', '车牌号码', {
    required: missing,
    validate: (plate: string, car) => hasPlate(car) && !checkCarNum(plate) && wrong,
    note: '*车辆提档过程中无车牌请填写“无”，新车未上牌请勾选未上牌',
  })

/** Where the plate was issued. */
export const createPlateCityRow = (field: 'plateCityId' | 'plateProvinceId' = 'plateCityId') =>
  row.city(field, '车牌所属地', {
    placeholder: '车牌所属地',
    level: '2',
    required: car => hasPlate(car) && '请选择车牌所属地',
    areaFields: {
      provinceCode: 'plateProvinceId',
      provinceName: 'plateProvinceName',
      cityCode: 'plateCityId',
      cityName: 'plateCityName',
    },
  })

export const createValidityRows = (required?: true): Rows => [
  row.date('njValidityPeriod', '年检有效期', { required }),
  row.date('jqxValidityPeriod', '交强险有效期', { required }),
  row.date('syxValidityPeriod', '商业险有效期', { required }),
]

/** The car's certificate and what was changed in it: how often it was passed on is asked where it was. */
export function createCertificateRows(required?: true): Rows {
  const common = useCommonStore()
  return [
    row.single('certificateStatus', '办证状态', {
      options: () => common.certificateProcessingStatus,
      required,
      note: vehicleOfficeNote,
    }),
    row.multiple('certificateChangeRecordList', '产证变更记录', {
      options: () => common.certificateChange,
      required,
    }),
    row.integer('transfersCount', '过户次数', {
      unit: '次',
      when: ({ certificateChangeRecordList: codes }) => !!codes?.map(String).includes('1402'),
      required,
    }),
  ]
}

interface Purchase extends Record<string, unknown> {
  purchaseTypeSecond?: CarForm['purchaseTypeSecond']
  isOffsetPrice?: number
  replaceBrandName?: string
  replaceSeriesName?: string
  replaceModelName?: string
  replaceSubsidy?: CarForm['replaceSubsidy']
}

/** A trade-in: the seller takes another car. Its model lies beside the car's own, as "replaceBrandId" and so on. */
export function createTradeInRows(
  form: Purchase,
  models: ReturnType<typeof useCarModelPicker>,
): FormRow<Purchase>[] {
  const row = createRowBuilder<Purchase>()
  const replaced = (field: string) => `replace${field[0]!.toUpperCase()}${field.slice(1)}`
  return [
    row.buttons('isOffsetPrice', '是否抵充车款', {
      options: () => readioList,
      when: isTradeIn,
      showsRequiredMark: true,
    }),
    row.link('replaceModelName', '置换车型', {
      when: isTradeIn,
      required: true,
      getText: ({ replaceBrandName, replaceSeriesName, replaceModelName }) =>
        [replaceBrandName, replaceSeriesName, replaceModelName].filter(Boolean).join(' '),
      onTap: () =>
        models.pick(
          Object.fromEntries(carModelFields.map(field => [field, form[replaced(field)]])),
          choice => {
            for (const field of carModelFields) form[replaced(field)] = choice[field]
          },
        ),
    }),
    row.integer('replaceSubsidy', '厂商置换补贴', { unit: '元', when: isTradeIn }),
  ]
}
