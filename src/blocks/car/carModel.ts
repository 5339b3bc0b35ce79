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
  /** The brand, series and model in one text. Only tickets have this field. */
  carName?: string
  configs?: CarForm['configs']
}

const row = createRowBuilder<ModelForm>()

/** Converts the car model that the server has found for a VIN to the fields of a form. */
const toCarModel = (decoding: VinDecoding): Partial<BrandModelChoice> => ({
  brandId: decoding.brandID,
  brandName: decoding.brandName,
  seriesId: decoding.seriesID,
  seriesName: decoding.carSession,
  year: String(decoding.year ?? ''),
  modelId: decoding.modelID,
  modelName: decoding.modelName,
})

/**
 * Fills in the car model of a form when the user enters a VIN, and creates the form rows for the VIN, the model and
 * the configuration of the car.
 */
export function useCarModel(form: ModelForm, type: 'car' | 'ticket' = 'car') {
  const page = usePage()
  const modelPicker = useCarModelPicker()
  const isConfigEnter = ref(false)
  /** The brand and series of the VIN, if the VIN matches several models. The user still has to pick one of them. */
  const partialModel = ref<Partial<BrandModelChoice>>()
  /** Whether the model in the form was found by the VIN. Such a model is cleared when the VIN changes. */
  const isModelFromVin = ref(false)
  /**
   * Whether the user has tapped "解析" (decode). If the VIN matches several models, only this tap opens the list of
   * models: while the user is typing, no other screen may open.
   */
  let isDecodeRequested = false
  const loadDecoding = useLookup({
    getText: () => form.vin,
    getForm: () => form,
    load: vin => getResolveVIN({ vin }),
    /** Fills in the model of the VIN, unless the user has picked a model while the VIN was being decoded. */
    onLoaded({ data }, areUnchanged) {
      const hasPickedModel = !areUnchanged(...carModelFields)
      if (hasPickedModel) return
      if (data) fillInDecoding(data)
      else if (isDecodeRequested) toast('未解析到车型，请手动选择')
    },
  })

  /** Writes a car model into the form. Without arguments, clears the model. Only tickets have the field `carName`. */
  function setModel(carModel: Partial<BrandModelChoice> = {}, carName = '') {
    for (const field of carModelFields) (form[field] as unknown) = carModel[field] ?? ''
    if (type === 'ticket') form.carName = carName
  }

  /** Called when the user enters a VIN, scans it, or photographs the vehicle license. */
  function onVin(text: string) {
    const vin = text.toUpperCase()
    // The vehicle license usually contains the VIN that the user has already entered. The model is kept in this case.
    const hasModel = !!(form.brandName || partialModel.value)
    if (vin === form.vin && hasModel) return
    form.vin = vin
    partialModel.value = undefined
    isDecodeRequested = false
    // The previous VIN has determined the model, so the model is cleared. A model that the user has picked stays.
    if (isModelFromVin.value) setModel()
    isModelFromVin.value = false
    if (checkVIN(vin)) void loadDecoding()
  }

  /** Reads the VIN with the camera. Ignores the result if the user has left the form in the meantime. */
  async function scanVin() {
    const { vin } = await openScanVin()
    if (vin && page.isTop()) onVin(vin)
  }

  /** Called when the user taps "解析" (decode). Loads the car model of the entered VIN. */
  function decodeVin() {
    if (!form.vin) return toast('请输入VIN码，再进行解析')
    if (!checkVIN(form.vin)) return toast('请输入正确VIN码')
    isDecodeRequested = true
    void loadDecoding()
  }

  /** Fills in the model of a decoded VIN. If the VIN matches several models, the user picks one. */
  function fillInDecoding(decoding: VinDecoding) {
    const carModel = toCarModel(decoding)
    // The server returns the id of a model only if the VIN matches no other model.
    const isOnlyMatch = !!decoding.modelID
    if (isOnlyMatch) {
      setModel(carModel, decoding.carName)
      isModelFromVin.value = true
      partialModel.value = undefined
      return
    }
    // Without arguments, `setModel` clears the model.
    setModel()
    isModelFromVin.value = false
    partialModel.value = carModel
    if (isDecodeRequested && page.isTop()) void pickModel()
  }

  /** Opens the screen on which the user picks the model. Another model clears the configuration of the car. */
  const pickModel = () =>
    modelPicker.pick(partialModel.value ?? form, carModel => {
      setModel(carModel)
      isModelFromVin.value = false
      form.configs = { configItemList: [] }
      isConfigEnter.value = false
      partialModel.value = undefined
    })

  /** Opens the screen on which the user enters the configuration of the car. */
  function goToCarConfig() {
    const { modelId, configs } = form
    const query = {
      type,
      id: page.query.id,
      modelid: modelId,
      configItemList: configs?.configItemList ?? '',
      // The user may edit the configuration.
      isPerm: 1,
    }
    return page.open('/manageCommon/commonCarParameter/commonCarParameter', query)
  }
  useEvent('onCarConfigCallBack', configs => {
    // Ignore a configuration of another model: the user may have changed the model while the configuration was being
    // saved.
    const isForThisModel = looseEqual(configs.modelId || null, form.modelId || null)
    if (!isForThisModel) return
    form.configs = configs
    isConfigEnter.value = true
  })

  const modelRow: FormRow<ModelForm> = row.link('brandName', '品牌车型', {
    required: true,
    getText: car => (partialModel.value ? '为您匹配多款车型' : formatCarModel(car)),
    onTap: pickModel,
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
