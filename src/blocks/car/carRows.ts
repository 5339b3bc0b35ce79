import type { CarForm, TradeInForm } from '@/common/api/types/carManage'
import { readioList } from '@/common/helpers/data'
import { dateFormat } from '@/common/helpers/tools'
import { checkCarNum, noPlateText } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'
import { carModelFields } from '../form/brandModel'
import { createRowBuilder, type FormRow } from '../form/formRows'
import type { useCarModelPicker } from '../form/modelPicker'
import { isTradeIn } from './carInfoRows'

/** The fields that all car forms have: the forms of tickets, stock cars and auctions. */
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

/** Whether the car has a plate. A new car has none yet ("未上牌"), a used one may have none for a while ("无"). */
export const hasPlate = ({ plate }: Dates) => plate !== noPlateText && plate !== '无'

/**
 * Whether the dates contradict each other: the car would have been registered before it was made. The dates of a car
 * without a plate are not checked.
 */
export function isMadeAfterRegistration(car: Dates): boolean {
  if (!hasPlate(car)) return false
  const productionDay = dateFormat('YYYYmmdd', car.productionDate)
  const registrationDay = dateFormat('YYYYmmdd', car.registrationDate)
  return !!registrationDay && productionDay > registrationDay
}

/** A row for the number plate. A car without a plate has the text "无" or "未上牌" instead. */
export const createPlateRow = (missingText = '请输入车牌', invalidText = '亲，车牌格式不对哦') =>
  row.custom('plate', '车牌号码', {
    required: missingText,
    validate: (plate: string, car) => hasPlate(car) && !checkCarNum(plate) && invalidText,
    note: '*车辆提档过程中无车牌请填写“无”，新车未上牌请勾选未上牌',
  })

/** A row for the city that issued the plate. */
export const createPlateCityRow = (field: 'plateCityId' | 'plateProvinceId' = 'plateCityId') =>
  row.city(field, '车牌所属地', {
    placeholder: '车牌所属地',
    // The user chooses a province and a city, but no district.
    level: '2',
    required: car => hasPlate(car) && '请选择车牌所属地',
    areaFields: {
      provinceCode: 'plateProvinceId',
      provinceName: 'plateProvinceName',
      cityCode: 'plateCityId',
      cityName: 'plateCityName',
    },
  })

/** Rows for the dates on which the inspection and the insurances of a car expire. */
export const createValidityRows = (required?: true): Rows => [
  row.date('njValidityPeriod', '年检有效期', { required }),
  row.date('jqxValidityPeriod', '交强险有效期', { required }),
  row.date('syxValidityPeriod', '商业险有效期', { required }),
]

/** The code in `certificateChangeRecordList` for a change of the owner. */
const ownerChangeCode = '1402'

/**
 * Rows for the paperwork of a car and the changes in its registration certificate. If the owner has changed, the user
 * also enters how many times.
 */
export function createPaperworkRows(required?: true): Rows {
  const common = useCommonStore()
  const hasOwnerChanged = ({ certificateChangeRecordList: changes }: Car) =>
    !!changes?.map(String).includes(ownerChangeCode)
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
      when: hasOwnerChanged,
      required,
    }),
  ]
}

/** Rows for a trade-in. The car that the seller takes in return is stored in fields such as "replaceBrandId". */
export function createTradeInRows(
  form: TradeInForm,
  modelPicker: ReturnType<typeof useCarModelPicker>,
): FormRow<TradeInForm>[] {
  const row = createRowBuilder<TradeInForm>()
  /** Returns the field for a part of the trade-in car's model: "brandId" gives "replaceBrandId". */
  const toReplaceField = (field: string) =>
    `replace${field[0]!.toUpperCase()}${field.slice(1)}` as keyof TradeInForm
  /** Lets the user pick the model of the car that the seller takes in return. */
  function pickTradeInModel() {
    const currentModel = Object.fromEntries(carModelFields.map(field => [field, form[toReplaceField(field)]]))
    return modelPicker.pick(currentModel, carModel => {
      for (const field of carModelFields) (form[toReplaceField(field)] as unknown) = carModel[field]
    })
  }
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
      onTap: pickTradeInModel,
    }),
    row.integer('replaceSubsidy', '厂商置换补贴', { unit: '元', when: isTradeIn }),
  ]
}
