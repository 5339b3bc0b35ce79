import { ref } from 'vue'
import { getResolveVIN } from '@/common/api/module/sassV5'
import type { CarForm } from '@/common/api/types/carManage'
import type { VinDecoding } from '@/common/api/types/sassV5'
import { openScanVin } from '@/common/helpers/appHandle'
import { same } from '@/common/helpers/same'
import { checkVIN } from '@/common/helpers/verification'
import { toast, useEvent, usePage } from '@/runtime'
import { modelFields, type BrandModelChoice } from '../form/brandModel'
import { rowsFor, type FormRow } from '../form/formRows'
import { useLookup } from '../form/lookup'
import { modelText, useModelPicker } from '../form/modelPicker'

interface ModelForm extends Partial<BrandModelChoice> {
  vin: string
  /** Work orders hold the whole name of the model that the VIN stands for. */
  carName?: string
  configs?: CarForm['configs']
}

const row = rowsFor<ModelForm>()

/** The VIN of a car form, the model that it stands for, and that model's configuration. */
export function useCarModel(form: ModelForm, type: 'car' | 'ticket' = 'car') {
  const page = usePage()
  const models = useModelPicker()
  const isConfigEnter = ref(false)
  /** What the VIN says of a car of which it does not name the model. */
  const partial = ref<Partial<BrandModelChoice>>()
  /** The model in the form is that of its VIN: it goes with it. */
  const isDecoded = ref(false)
  /** A tap on "解析" leads on to the models when the VIN names several; typing alone never leaves the form. */
  let asked = false
  const resolve = useLookup({
    text: () => form.vin,
    form: () => form,
    ask: vin => getResolveVIN({ vin }),
    apply({ data }, stands) {
      // The user has picked one meanwhile.
      if (!stands(...modelFields)) return
      if (data) takeDecoding(data)
      else if (asked) toast('未解析到车型，请手动选择')
    },
  })

  function setModel(choice: Partial<BrandModelChoice> = {}, carName = '') {
    for (const field of modelFields) (form[field] as unknown) = choice[field] ?? ''
    if (type === 'ticket') form.carName = carName
  }

  function onVin(typed: string) {
    const vin = typed.toUpperCase()
    // The licence often says the VIN that is there already: it takes no model away.
    if (vin === form.vin && (form.brandName || partial.value)) return
    form.vin = vin
    partial.value = undefined
    asked = false
    if (isDecoded.value) setModel()
    isDecoded.value = false
    if (checkVIN(vin)) void resolve()
  }

  /** What the camera reads counts as typed, unless the user has left the form meanwhile. */
  async function scanVin() {
    const { vin } = await openScanVin()
    if (vin && page.isTop()) onVin(vin)
  }

  function decodeVin() {
    if (!form.vin) return toast('请输入VIN码，再进行解析')
    if (!checkVIN(form.vin)) return toast('请输入正确VIN码')
    asked = true
    void resolve()
  }

  function takeDecoding({ brandID, seriesID, carSession, year, modelID, carName, ...names }: VinDecoding) {
    const choice = {
      brandId: brandID,
      brandName: names.brandName,
      seriesId: seriesID,
      seriesName: carSession,
      year: String(year ?? ''),
      modelId: modelID,
      modelName: names.modelName,
    }
    isDecoded.value = !!modelID
    if (modelID) setModel(choice, carName)
    else setModel()
    partial.value = modelID ? undefined : choice
    if (!modelID && asked && page.isTop()) void selectBrand()
  }

  const selectBrand = () =>
    models.pick(partial.value ?? form, choice => {
      setModel(choice)
      isDecoded.value = false
      form.configs = { configItemList: [] }
      isConfigEnter.value = false
      partial.value = undefined
    })

  function goToCarConfig() {
    const { modelId, configs } = form
    const query = {
      type,
      id: page.query.id,
      modelid: modelId,
      configItemList: configs?.configItemList ?? '',
      isPerm: 1,
    }
    return page.open('/manageCommon/commonCarParameter/commonCarParameter', query)
  }
  useEvent('onCarConfigCallBack', configs => {
    // Saved at last, and the user has picked another model meanwhile.
    if (!same(configs.modelId || null, form.modelId || null)) return
    form.configs = configs
    isConfigEnter.value = true
  })

  const modelRow: FormRow<ModelForm> = row.tap('brandName', '品牌车型', {
    required: true,
    text: car => (partial.value ? '为您匹配多款车型' : modelText(car)),
    tap: selectBrand,
  })
  const rows: FormRow<ModelForm>[] = [
    row.own('vin', 'VIN码', {
      required: '请填写VIN码',
      rule: (vin: string) => !checkVIN(vin) && '请输入正确VIN码',
    }),
    modelRow,
    row.tap('configs', '车辆配置', {
      text: () => (isConfigEnter.value ? '已录入' : ''),
      placeholder: '未录入',
      tap: goToCarConfig,
    }),
  ]
  return { type, models, isConfigEnter, isDecoded, onVin, scanVin, decodeVin, modelRow, rows }
}
