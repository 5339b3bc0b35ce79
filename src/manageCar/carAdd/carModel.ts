import { ref } from 'vue'
import { modelFields, type BrandModelChoice } from '@/blocks/brandModel'
import { useLookup } from '@/blocks/lookup'
import { modelText, useModelPicker } from '@/blocks/modelPicker'
import { getResolveVIN } from '@/common/api/module/sassV5'
import type { CarForm } from '@/common/api/types/carManage'
import type { VinDecoding } from '@/common/api/types/sassV5'
import { checkVIN } from '@/common/helpers/verification'
import { toast, useEvent, usePage } from '@/runtime'

/** The VIN of a car form, the model that it stands for, and that model's configuration. */
export function useCarModel(form: CarForm) {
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
    ask: vin => getResolveVIN({ vin }),
    apply({ data }) {
      if (data) takeDecoding(data)
      else if (asked) toast('未解析到车型，请手动选择')
    },
  })

  function setModel(choice?: Partial<BrandModelChoice>) {
    for (const field of modelFields)
      (form as Partial<BrandModelChoice>)[field] = (choice?.[field] ?? '') as string
  }

  function onVin(vin: string) {
    form.vin = vin.toUpperCase()
    partial.value = undefined
    asked = false
    if (isDecoded.value) setModel()
    isDecoded.value = false
    if (checkVIN(form.vin)) void resolve()
  }

  function decodeVin() {
    if (!form.vin) return toast('请输入VIN码，再进行解析')
    if (!checkVIN(form.vin)) return toast('请输入正确VIN码')
    asked = true
    void resolve()
  }

  function takeDecoding({ brandID, brandName, seriesID, carSession, year, modelID, modelName }: VinDecoding) {
    const choice = {
      brandId: brandID,
      brandName,
      seriesId: seriesID,
      seriesName: carSession,
      year: String(year ?? ''),
      modelId: modelID,
      modelName,
    }
    isDecoded.value = !!modelID
    setModel(modelID ? choice : undefined)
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

  /** The form holds a second model, "replaceBrandId" and so on: the one that was taken in exchange. */
  const replacedField = (field: string) => `replace${field[0]!.toUpperCase()}${field.slice(1)}`
  const selectReplaced = () =>
    models.pick(Object.fromEntries(modelFields.map(field => [field, form[replacedField(field)]])), choice => {
      for (const field of modelFields) form[replacedField(field)] = choice[field]
    })

  function goToCarConfig() {
    const { modelId, configs } = form
    const query = {
      type: 'car',
      id: page.query.id,
      modelid: modelId,
      configItemList: configs.configItemList ?? '',
      isPerm: 1,
    }
    return page.open('/manageCommon/commonCarParameter/commonCarParameter', query)
  }
  useEvent('onCarConfigCallBack', configs => {
    form.configs = configs
    isConfigEnter.value = true
  })

  const shownModel = (car: CarForm) => (partial.value ? '为您匹配多款车型' : modelText(car))
  return {
    isConfigEnter,
    isDecoded,
    onVin,
    decodeVin,
    selectBrand,
    selectReplaced,
    shownModel,
    goToCarConfig,
  }
}
