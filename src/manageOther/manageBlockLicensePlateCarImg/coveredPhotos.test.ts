import { expect, test } from 'vitest'
import type { FilledSlot } from '@/blocks/photo/photoSlots'
import { covered } from './coveredPhotos'

const photo = (code: string, url: string): FilledSlot => ({
  code,
  url,
  typeCode: 'vehicle',
  coveredImgUrl: '',
  blurredBackgroundUrl: 'blurred',
})
const front = photo('front', 'a')
const photos = [front, photo('attach', 'b'), photo('attach', 'c'), photo('attach', 'd')]
const results = (...codes: string[]) => codes.map((code, at) => ({ code, coveredImgUrl: `new${at}` }))
const versions = (list: FilledSlot[]) => list.map(it => it.coveredImgUrl || it.blurredBackgroundUrl)

test.for([
  ['each gets its own version', results('attach', 'front', 'attach'), ['new1', 'blurred', 'new0', 'new2']],
  [
    'which further one failed is not known',
    results('front', 'attach'),
    ['new0', 'blurred', 'blurred', 'blurred'],
  ],
] as const)('%s', ([, answered, expected]) => {
  const chosen = [front, photos[2]!, photos[3]!]
  expect(versions(covered(photos, chosen, [...answered]))).toEqual(expected)
})
