import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { noMultipleClicks } from '@/common/helpers/noMultipleClicks'
import { pageKey } from '@/runtime/page'
import { runOnPage } from '../../../tests/runOnPage'
import PhotoField from './PhotoField.vue'

vi.mock('vant/es/popup/style/index', () => ({}))

test('a double tap on a delete button removes one photo, although the next photo moves under the finger', async () => {
  const photos = [1, 2, 3].map(id => ({ id, url: `photo-${id}` }))
  const field = mount(PhotoField, {
    props: { photos, rules: { codes: {} } as never },
    global: {
      provide: { [pageKey as symbol]: runOnPage(() => {}).page },
      mocks: { $noMultipleClicks: noMultipleClicks },
      stubs: { CameralbumCom: true },
    },
  })
  await field.find('.photo-remove').trigger('click')
  await field.setProps({ photos: photos.slice(1) })
  await field.find('.photo-remove').trigger('click')
  expect(field.emitted('removed')).toEqual([[1]])
})
