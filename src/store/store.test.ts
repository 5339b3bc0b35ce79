import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { storage } from '@/host/storage'
import { useCustomerManageStore, useStore, useUserInfoStore } from '.'

const restart = () => setActivePinia(createPinia())

test('secrets of the configuration stay out of the plain storage and survive a restart', () => {
  useStore().mutationsAppConfig({ groupId: 3, videoSecert: 'hidden' })
  expect(JSON.stringify(storage.get('_qd_app_config_info_'))).toBe('{"groupId":3}')
  restart()
  expect(useStore().appConfigInfo).toEqual({ groupId: 3, videoSecert: 'hidden' })
  useStore().mutationsAppConfig(null)
  restart()
  expect(useStore().appConfigInfo).toEqual({})
})

test('an empty token or user changes nothing', () => {
  const user = useUserInfoStore()
  user.addToken('T')
  user.addToken('')
  user.addUserInfo({ id: 1, avatar: 'old' })
  user.addUserInfo(null)
  user.editUserAvatar('new')
  restart()
  expect([useUserInfoStore().token, useUserInfoStore().userInfo]).toEqual(['T', { id: 1, avatar: 'new' }])
})

test('a search history keeps ten words, the latest first, each once', () => {
  const searches = useCustomerManageStore()
  for (let word = 1; word <= 11; word++) searches.addCarSearchHistory(`${word}`)
  searches.addCarSearchHistory('5')
  searches.addCarSearchHistory('')
  expect(searches.carSearchHistory).toEqual(['5', '11', '10', '9', '8', '7', '6', '4', '3', '2'])
  searches.addClueSearchHistory('x')
  searches.removeCarSearchHistory()
  restart()
  const { carSearchHistory, clueSearchHistory } = useCustomerManageStore()
  expect([carSearchHistory, clueSearchHistory]).toEqual([[], ['x']])
})
