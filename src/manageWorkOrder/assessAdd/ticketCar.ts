/*
 * Links the VIN, the model and the plate in the form of a work order, so that entering one fills
 * in related fields. The functions share the passed `form` and change it in place. A VIN that
 * passes its check is looked up. The answer sets the model or, if it names no single one, stays in
 * `partial` as the start for the model picker. Data from a driving licence take the same path as
 * typed input and so start the same lookups.
 */
import { computed, ref } from 'vue'
import { modelFields, type BrandModelChoice } from '@/blocks/brandModel'
import { useLookup } from '@/blocks/lookup'
import { modelText, useModelPicker } from '@/blocks/modelPicker'
import { getPlageBelongPlace, getResolveVIN } from '@/common/api/module/sassV5'
import type { DrivingLicence, VinDecoding } from '@/common/api/types/sassV5'
import type { TicketForm } from '@/common/api/types/ticketManage'
import { dateFormat } from '@/common/helpers/tools'
import { checkCarNum, checkVIN, noPlate } from '@/common/helpers/verification'
import { toast, useEvent, usePage } from '@/runtime'
import { useCommonStore } from '@/store'

/** What identifies the car of a work order: its VIN, the model with its configuration, the plate. */
export function useTicketCar(form: TicketForm) {
  const page = usePage()
  const common = useCommonStore()
  const models = useModelPicker()

  // The VIN and the model that it stands for

  /** What the VIN says of a car of which it does not name the model. */
  const partial = ref<Partial<BrandModelChoice>>()
  /** A tap on "解析" leads on to the models when the VIN names several; typing alone never leaves the form. */
  let asked = false
  const resolve = useLookup({
    text: () => form.vin,
    ask: vin => getResolveVIN({ vin }),
    apply({ data }) {
      partial.value = undefined
      if (data) takeDecoding(data)
      else if (asked) toast('未解析到车型，请手动选择')
    },
  })

  // Resets `asked` even while a lookup is running, so that an answer after further typing doesn't
  // open the model picker.
  function onVin(vin: string) {
    form.vin = vin
    asked = false
    if (checkVIN(vin)) void resolve()
  }
  function decodeVin() {
    if (!form.vin) return toast('请输入VIN码，再进行解析')
    if (!checkVIN(form.vin)) return toast('请输入正确VIN码')
    // Must be set before the answer arrives, because `apply` and `takeDecoding` read it then.
    asked = true
    void resolve()
  }

  // Fields that `choice` lacks become empty, so nothing of the previous model remains. Without
  // arguments it clears the model.
  function setModel(choice: Partial<BrandModelChoice> = {}, carName = '') {
    const model = Object.fromEntries(modelFields.map(field => [field, choice[field] ?? '']))
    Object.assign(form, model, { carName })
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
    // Without a model ID the form must not keep the model of an earlier VIN, so it is cleared and
    // the rest waits in `partial`.
    if (modelID) return setModel(choice, carName)
    setModel()
    partial.value = choice
    // The answer can arrive after the user has opened another page. Then the picker must not
    // appear.
    if (asked && page.isTop()) void selectBrand()
  }

  // Picking starts from what the VIN has revealed, otherwise from the model in the form. A new
  // model discards the configuration, which belonged to the previous one.
  const selectBrand = () =>
    models.pick(partial.value ?? form, choice => {
      setModel(choice)
      form.configs = { configItemList: [] }
      isConfigEnter.value = false
      partial.value = undefined
    })
  const shownModel = () => (partial.value ? '为您匹配多款车型' : modelText(form))

  const isConfigEnter = ref(false)
  function goToCarConfig() {
    const { modelId, configs } = form
    return page.open('/manageCommon/commonCarParameter/commonCarParameter', {
      type: 'ticket',
      id: page.query.id,
      modelid: modelId,
      configItemList: configs?.configItemList ?? '',
      isPerm: 1,
    })
  }
  useEvent('onCarConfigCallBack', configs => {
    form.configs = configs
    isConfigEnter.value = true
  })

  // The plate and where it was issued

  const isNoPlate = computed(() => form.plate === noPlate)
  const findPlace = useLookup({
    text: () => form.plate,
    ask: plateNumber => getPlageBelongPlace({ plateNumber }),
    apply({ data }) {
      // Without a province the place in the form stays as it is.
      if (!data?.provinceCode) return
      Object.assign(form, {
        plateProvinceId: data.provinceCode,
        plateProvinceName: data.provinceName,
        plateCityId: data.cityCode,
        plateCityName: data.cityName,
      })
    },
  })
  // A car without a plate has no registration date, so the date is emptied.
  function onPlate(plate: string) {
    form.plate = plate
    if (plate === noPlate || plate === '无') form.registrationDate = ''
    if (checkCarNum(plate)) void findPlace()
  }

  /** What the service reads from the photographed driving licence. */
  function takeLicence({ name, cardno, useCharacte, registerDate, vin }: DrivingLicence) {
    // Values that couldn't be read leave the form unchanged.
    if (name) form.customerInfo.name = name
    // Runs before the date is set below, because `onPlate` can empty the registration date.
    if (cardno) onPlate(cardno.toUpperCase())
    const nature = common.natureOfUse.find(it => it.name === useCharacte)
    if (nature) form.natureOfuse = nature.code
    const registered = dateFormat('YYYY-mm-dd', registerDate)
    // Accepts a complete date such as 2020-05-01 and ignores other texts.
    if (/^\d{4}-\d\d-\d\d$/.test(registered)) form.registrationDate = registered
    if (vin) onVin(vin)
  }

  return {
    ...{ onVin, decodeVin, selectBrand, shownModel, isConfigEnter, goToCarConfig },
    ...{ isNoPlate, onPlate, takeLicence },
  }
}
