import type { CarForm } from '@/common/api/types/carManage'
import { readioList } from '@/common/helpers/data'
import { dateFormat } from '@/common/helpers/tools'
import { checkCarNum, noPlate } from '@/common/helpers/verification'
import { useCommonStore } from '@/store'
import { modelFields } from '../form/brandModel'
import { rowsFor, type FormRow } from '../form/formRows'
import type { useModelPicker } from '../form/modelPicker'
import { isTradeIn } from './carFacts'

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

const row = rowsFor<Car>()

export const office = '*最终以当地车管所为准'

type Dates = Partial<Record<'plate' | 'productionDate' | 'registrationDate', string>>

/** A new car has no plate yet, another may be without one for now: then nothing about the plate is asked. */
export const hasPlate = ({ plate }: Dates) => plate !== noPlate && plate !== '无'

/** No car is registered before it is made. */
export function isMadeLater(car: Dates): boolean {
  const [made = '', registered = ''] = [car.productionDate, car.registrationDate].map(date =>
    dateFormat('YYYYmmdd', date),
  )
  return hasPlate(car) && !!registered && made > registered
}

export const plateRow = (missing = '请输入车牌', wrong = '亲，车牌格式不对哦') =>
  row.own('plate', '车牌号码', {
    required: missing,
    rule: (plate: string, car) => hasPlate(car) && !checkCarNum(plate) && wrong,
    note: '*车辆提档过程中无车牌请填写“无”，新车未上牌请勾选未上牌',
  })

/** Where the plate was issued. */
export const plateCityRow = (field: 'plateCityId' | 'plateProvinceId' = 'plateCityId') =>
  row.city(field, '车牌所属地', {
    placeholder: '车牌所属地',
    level: '2',
    required: car => hasPlate(car) && '请选择车牌所属地',
    place: {
      provinceCode: 'plateProvinceId',
      provinceName: 'plateProvinceName',
      cityCode: 'plateCityId',
      cityName: 'plateCityName',
    },
  })

export const validityRows = (required?: true): Rows => [
  row.date('njValidityPeriod', '年检有效期', { required }),
  row.date('jqxValidityPeriod', '交强险有效期', { required }),
  row.date('syxValidityPeriod', '商业险有效期', { required }),
]

/** The car's certificate and what was changed in it: how often it was passed on is asked where it was. */
export function certificateRows(required?: true): Rows {
  const common = useCommonStore()
  return [
    row.single('certificateStatus', '办证状态', {
      options: () => common.certificateProcessingStatus,
      required,
      note: office,
    }),
    row.multiple('certificateChangeRecordList', '产证变更记录', {
      options: () => common.certificateChange,
      required,
    }),
    row.whole('transfersCount', '过户次数', {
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
export function tradeInRows(form: Purchase, models: ReturnType<typeof useModelPicker>): FormRow<Purchase>[] {
  const row = rowsFor<Purchase>()
  const replaced = (field: string) => `replace${field[0]!.toUpperCase()}${field.slice(1)}`
  return [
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
      tap: () =>
        models.pick(Object.fromEntries(modelFields.map(field => [field, form[replaced(field)]])), choice => {
          for (const field of modelFields) form[replaced(field)] = choice[field]
        }),
    }),
    row.whole('replaceSubsidy', '厂商置换补贴', { unit: '元', when: isTradeIn }),
  ]
}
