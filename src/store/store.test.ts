import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { sessionEndedError } from '@/common/api/request'
import { storage } from '@/host/storage'
import { useCommonStore, useCustomerManageStore, useStore, useUserInfoStore, whenUserLoaded } from '.'

/** Simulates a restart of the app: the stores are created again from the phone's storage. */
const restart = () => setActivePinia(createPinia())

test('secrets of the app configuration are only in the protected storage and survive a restart', () => {
  useStore().mutationsAppConfig({ groupId: 3, videoSecert: 'hidden' })
  expect(JSON.stringify(storage.get('_qd_app_config_info_'))).toBe('{"groupId":3}')
  restart()
  expect(useStore().appConfigInfo).toEqual({ groupId: 3, videoSecert: 'hidden' })
  useStore().mutationsAppConfig(null)
  restart()
  expect(useStore().appConfigInfo).toEqual({})
})

test('an empty token or user is ignored', () => {
  const user = useUserInfoStore()
  user.addToken('T')
  user.addToken('')
  user.addUserInfo({ id: 1, avatar: 'old' })
  user.addUserInfo(null)
  user.editUserAvatar('new')
  restart()
  expect([useUserInfoStore().token, useUserInfoStore().userInfo]).toEqual(['T', { id: 1, avatar: 'new' }])
})

test('dictionaries and areas are available after a restart', () => {
  const [white, none] = ['YS', 'none'].map(groupCode => ({ groupCode, code: 1, name: '白色' }))
  useCommonStore().addBaseInfo([white!, none!])
  useCommonStore().addCityList([{ value: 33, label: '浙江' }])
  restart()
  const { colorList, payment, cityList } = useCommonStore()
  expect([colorList, payment, cityList]).toEqual([[white], [], [{ value: 33, label: '浙江' }]])
})

test('a search history keeps the last ten keywords, the latest first, without duplicates', () => {
  const histories = useCustomerManageStore()
  for (let word = 1; word <= 11; word++) histories.addSearchHistory('carSearchHistory', `${word}`)
  histories.addSearchHistory('carSearchHistory', '5')
  histories.addSearchHistory('carSearchHistory', '')
  expect(histories.carSearchHistory).toEqual(['5', '11', '10', '9', '8', '7', '6', '4', '3', '2'])
  histories.addSearchHistory('clueSearchHistory', 'x')
  histories.removeSearchHistory('carSearchHistory')
  restart()
  const { carSearchHistory, clueSearchHistory } = useCustomerManageStore()
  expect([carSearchHistory, clueSearchHistory]).toEqual([[], ['x']])
})

test('whenUserLoaded() sends nothing if another user signs in before the record of the first one has loaded', async () => {
  storage.clear()
  restart()
  const userStore = useUserInfoStore()
  userStore.addToken('first')
  const sendRequest = vi.fn()
  const result = whenUserLoaded(sendRequest)
  userStore.addToken('second')
  userStore.addUserInfo({ id: 2 })
  await expect(result).rejects.toBe(sessionEndedError)
  expect(sendRequest).not.toHaveBeenCalled()
})
