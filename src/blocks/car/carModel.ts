import { ref } from 'vue'
import { getResolveVIN } from '@/common/api/module/sassV5'
import type { CarForm } from '@/common/api/types/carManage'
import type { VinDecoding } from '@/common/api/types/sassV5'
import { openScanVin } from '@/common/helpers/appHandle'
import { looseEqual } from '@/common/helpers/looseEqual'
import { checkVIN } from '@/common/helpers/verification'
import { toast, useEvent, usePage } from '@/runtime'
import { carModelFields, type BrandModelChoice } from '../form/brandModel'
import { createRowBuilder, type FormRow } from '../form/formRows'
import { useLookup } from '../form/lookup'
import { formatCarModel, useCarModelPicker } from '../form/modelPicker'

interface ModelForm extends Partial<BrandModelChoice> {
  vin: string
  /** Work orders hold the whole name of the model that the VIN stands for. */
  carName?: string
  configs?: CarForm['configs']
}

const row = createRowBuilder<ModelForm>()

/** The VIN of a car form, the model that it stands for, and that model's configuration. */
export function useCarModel(form: ModelForm, type: 'car' | 'ticket' = 'car') {
  const page = usePage()
  const modelPicker = useCarModelPicker()
  const isConfigEnter = ref(false)
  /** What the VIN says of a car of which it does not name the model. */
  const partial = ref<Partial<BrandModelChoice>>()
  /** The model in the form is that of its VIN: it goes with it. */
  const isModelFromVin = ref(false)
  /** A tap on "解析" leads on to the models when the VIN names several; typing alone never leaves the form. */
  let asked = false
  const resolve = useLookup({
    getText: () => form.vin,
    getForm: () => form,
    load: vin => getResolveVIN({ vin }),
    onLoaded({ data }, areUnchanged) {
      // The user has picked one meanwhile.
      if (!areUnchanged(...carModelFields)) return
      if (data) takeDecoding(data)
      else if (asked) toast('未解析到车型，请手动选择')
    },
  })

  function setModel(choice: Partial<BrandModelChoice> = {}, carName = '') {
    for (const field of carModelFields) (form[field] as unknown) = choice[field] ?? ''
    if (type === 'ticket') form.carName = carName
  }

  function onVin(typed: string) {
    const vin = typed.toUpperCase()
    // The licence often says the VIN that is there already: it takes no model away.
    if (vin === form.vin && (form.brandName || partial.value)) return
    form.vin = vin
    partial.value = undefined
    asked = false
    if (isModelFromVin.value) setModel()
    isModelFromVin.value = false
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
    isModelFromVin.value = !!modelID
    if (modelID) setModel(choice, carName)
    else setModel()
    partial.value = modelID ? undefined : choice
    if (!modelID && asked && page.isTop()) void selectBrand()
  }

  const selectBrand = () =>
    modelPicker.pick(partial.value ?? form, choice => {
      setModel(choice)
      isModelFromVin.value = false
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
    if (!looseEqual(configs.modelId || null, form.modelId || null)) return
    form.configs = configs
    isConfigEnter.value = true
  })

  const modelRow: FormRow<ModelForm> = row.link('brandName', '品牌车型', {
    required: true,
    getText: car => (partial.value ? '为您匹配多款车型' : formatCarModel(car)),
    onTap: selectBrand,
  })
  const rows: FormRow<ModelForm>[] = [
    row.custom('vin', 'VIN码', {
      required: '请填写VIN码',
      validate: (vin: string) => !checkVIN(vin) && '请输入正确VIN码',
    }),
    modelRow,
    row.link('configs', '车辆配置', {
      getText: () => (isConfigEnter.value ? '已录入' : ''),
      placeholder: '未录入',
      onTap: goToCarConfig,
    }),
  ]
  return { type, modelPicker, isConfigEnter, isModelFromVin, onVin, scanVin, decodeVin, modelRow, rows }
}
