import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { emit } from '@/runtime'
import { runOnPage } from '../../../tests/runOnPage'
import { emptyCarModel } from '../form/brandModel'
import { useCarModel } from './carModel'

const known = 'LFV3A24K8P3000001'
const unknown = 'LFV3A24K8P3000009'
vi.mock('@/common/api/module/sassV5', () => ({
  getResolveVIN: async ({ vin }: { vin: string }) => ({
    data: vin === known ? { brandID: 1, brandName: '奥迪', modelID: 11, carName: '奥迪A4L' } : null,
  }),
}))

test('an unknown VIN takes away the model of the one before, but none that the user has picked', async () => {
  const form = reactive({ vin: '', carName: '', ...emptyCarModel })
  const { result: car } = runOnPage(() => useCarModel(form, 'ticket'))
  const type = async (vin: string) => {
    car.onVin(vin)
    await flushPromises()
  }
  await type(known)
  expect(form).toMatchObject({ brandName: '奥迪', modelId: 11, carName: '奥迪A4L' })
  await type(unknown)
  expect(form).toMatchObject({ ...emptyCarModel, carName: '' })

  car.modelRow.onTap!()
  emit('selectBrandModel', { ...emptyCarModel, brandName: '宝马' })
  await type(unknown)
  expect(form.brandName).toBe('宝马')

  await type(known)
  car.modelRow.onTap!()
  emit('selectBrandModel', { ...emptyCarModel, brandName: '宝马' })
  await type(known.toLowerCase())
  expect(form.brandName).toBe('宝马')
})

test('a model that was picked while the VIN was looked up stays, and each field gets the answer of its own picker', async () => {
  const form = reactive({ vin: '', ...emptyCarModel })
  const { result: car, moves } = runOnPage(() => useCarModel(form))
  let opened = () => {}
  moves.open.mockReturnValue(new Promise<void>(resolve => (opened = resolve)))
  car.onVin(known)
  car.modelRow.onTap!()
  const replaced = vi.fn()
  void car.modelPicker.pick({}, replaced)
  opened()
  emit('selectBrandModel', { ...emptyCarModel, brandName: '宝马' })
  await flushPromises()
  expect(form.brandName).toBe('宝马')
  expect(replaced).not.toHaveBeenCalled()
})

test('what the camera reads after the user has left the form does nothing', async () => {
  const form = reactive({ vin: '', ...emptyCarModel })
  const { result: car, page } = runOnPage(() => useCarModel(form))
  Object.assign(window, { hostAnswers: { scanVin: { vin: known } } })
  const isTop = vi.spyOn(page, 'isTop').mockReturnValue(false)
  await car.scanVin()
  expect(form.vin).toBe('')
  isTop.mockRestore()
  await car.scanVin()
  expect(form.vin).toBe(known)
})
