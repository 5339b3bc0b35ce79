import { expect, test } from 'vitest'
import { hostInfo } from '@/host'
import { getStoragePermissions } from './permissions'

// Android never grants a permission that its version doesn't have. The user could then pick no photos.
test.each([
  [28, ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE']],
  [32, ['READ_EXTERNAL_STORAGE']],
  [33, ['READ_MEDIA_IMAGES', 'READ_MEDIA_VIDEO']],
])('on Android with API level %i, the app requests the permissions %j to read photos', (apiLevel, names) => {
  hostInfo.apiLevel = apiLevel
  expect(getStoragePermissions()).toEqual(names.map(name => `android.permission.${name}`))
})
