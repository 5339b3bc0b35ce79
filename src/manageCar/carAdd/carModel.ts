import { ref } from 'vue'
import { modelFields, type BrandModelChoice } from '@/blocks/brandModel'
import { useLookup } from '@/blocks/lookup'
import { getResolveVIN } from '@/common/api/module/sassV5'
import type { CarForm } from '@/common/api/types/carManage'
import type { VinDecoding } from '@/common/api/types/sassV5'
import { checkVIN } from '@/common/helpers/verification'
import { toast, useEvent, usePage } from '@/runtime'

/** The VIN of a car form, the model that it stands for, and that model's configuration. */
export function useCarModel(form: CarForm) {
  const page = usePage()
  const isConfigEnter = ref(false)
  const decodedModel = ref<Partial<BrandModelChoice>>()
  /** A tap on "解析" leads on to the models when the VIN names several; typing alone never leaves the form. */
  let asked = false
  const resolve = useLookup({
    text: () => form.vin,
    ask: vin => getResolveVIN({ vin }),
    apply: ({ data }) => data && takeDecoding(data),
  })

  function onVin(vin: string) {
    form.vin = vin.toUpperCase()
    decodedModel.value = undefined
    asked = false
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
    for (const field of modelFields) form[field] = modelID ? choice[field] : ''
    decodedModel.value = modelID ? undefined : choice
    if (!modelID && asked && page.isTop()) void selectBrand(0)
  }

  let selectBrandType: 0 | 1 = 0
  /** The form holds two models: the car's own and, as "replaceBrandId"…, the one taken in exchange. */
  const fieldOf = (field: string) =>
    selectBrandType ? `replace${field[0]!.toUpperCase()}${field.slice(1)}` : field

  function selectBrand(type: 0 | 1) {
    selectBrandType = type
    const decoded = type ? undefined : decodedModel.value
    const query = Object.fromEntries(
      modelFields.map(field => [field, decoded ? decoded[field] : form[fieldOf(field)]]),
    )
    return page.open('/manageCommon/commonSelectBrand/commonSelectBrand', query)
  }
  useEvent('selectBrandModel', choice => {
    for (const field of modelFields) form[fieldOf(field)] = choice[field]
    if (selectBrandType) return
    form.configs = { configItemList: [] }
    isConfigEnter.value = false
    decodedModel.value = undefined
  })

  function modelText({ brandName, seriesName, year, modelName }: CarForm): string {
    if (decodedModel.value) return '为您匹配多款车型'
    return brandName
      ? [`${brandName} ${seriesName ?? ''}`, year && `${year}款`, modelName].filter(Boolean).join(' ')
      : ''
  }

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

  return { isConfigEnter, onVin, decodeVin, selectBrand, modelText, goToCarConfig }
}
