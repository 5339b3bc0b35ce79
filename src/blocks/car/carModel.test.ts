/*
 * Runs `useCarModel` on a test page with a mocked VIN service to check which model wins when
 * typing, decoding and picking overlap. Picks are simulated by tapping `modelRow` and then
 * emitting `selectBrandModel`.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { emit } from '@/runtime'
import { runOnPage } from '../../../tests/runOnPage'
import { emptyCarModel } from '../form/brandModel'
import { useCarModel } from './carModel'

const knownVin = 'LFV3A24K8P3000001'
const unknownVin = 'LFV3A24K8P3000009'
// Vitest hoists this call above the imports, but `knownVin` is read only when a lookup runs, so it
// is initialized by then.
vi.mock('@/common/api/module/sassV5', () => ({
  getResolveVIN: async ({ vin }: { vin: string }) => ({
    data: vin === knownVin ? { brandID: 1, brandName: '奥迪', modelID: 11, carName: '奥迪A4L' } : null,
  }),
}))

test('an unknown VIN clears the model of the previous VIN, but not a model that the user has picked', async () => {
  const form = reactive({ vin: '', carName: '', ...emptyCarModel })
  const { result: car } = runOnPage(() => useCarModel(form, 'ticket'))
  const enterVin = async (vin: string) => {
    car.onVin(vin)
    await flushPromises()
  }
  await enterVin(knownVin)
  expect(form).toMatchObject({ brandName: '奥迪', modelId: 11, carName: '奥迪A4L' })
  await enterVin(unknownVin)
  expect(form).toMatchObject({ ...emptyCarModel, carName: '' })

  // The pick marks the model as the user's own. Entering the same VIN again then returns early in
  // `onVin`, because the form already has a brand.
  car.modelRow.onTap!()
  emit('selectBrandModel', { ...emptyCarModel, brandName: '宝马' })
  await enterVin(unknownVin)
  expect(form.brandName).toBe('宝马')

  await enterVin(knownVin)
  car.modelRow.onTap!()
  emit('selectBrandModel', { ...emptyCarModel, brandName: '宝马' })
  // `onVin` converts the text to upper case before comparing, so this counts as the VIN already in
  // the form and starts no new decoding.
  await enterVin(knownVin.toLowerCase())
  expect(form.brandName).toBe('宝马')
})

test('a model that the user picks while the VIN is being decoded is kept, and only the field that opened the picker gets it', async () => {
  const form = reactive({ vin: '', ...emptyCarModel })
  const { result: car, moves } = runOnPage(() => useCarModel(form))
  let finishOpening = () => {}
  // Keeps the picker screen opening until `finishOpening` runs, so the second `pick` comes while
  // the first is still pending.
  moves.open.mockReturnValue(new Promise<void>(resolve => (finishOpening = resolve)))
  car.onVin(knownVin)
  car.modelRow.onTap!()
  const onPickTradeIn = vi.fn()
  void car.modelPicker.pick({}, onPickTradeIn)
  finishOpening()
  // Emitted before any promise callback can run, so the decoded 奥迪 arrives after the pick and must
  // not overwrite it.
  emit('selectBrandModel', { ...emptyCarModel, brandName: '宝马' })
  await flushPromises()
  expect(form.brandName).toBe('宝马')
  expect(onPickTradeIn).not.toHaveBeenCalled()
})

test('a VIN that the camera reads after the user has left the form is ignored', async () => {
  const form = reactive({ vin: '', ...emptyCarModel })
  const { result: car, page } = runOnPage(() => useCarModel(form))
  Object.assign(window, { hostResults: { scanVin: { vin: knownVin } } })
  const isTop = vi.spyOn(page, 'isTop').mockReturnValue(false)
  await car.scanVin()
  expect(form.vin).toBe('')
  // The same scan now succeeds, which shows that only `isTop` held back the first result.
  isTop.mockRestore()
  await car.scanVin()
  expect(form.vin).toBe(knownVin)
})
