/*
 * Checks how covered versions are matched to a car's photos when several extra photos share the
 * code `attach`.
 */
import { expect, test } from 'vitest'
import type { EditablePhoto } from '@/blocks/photo/photoVersions'
import { applyCoveredVersions } from './coveredPhotos'

const photo = (code: string, url: string): EditablePhoto => ({
  code,
  url,
  coveredImgUrl: '',
  blurredBackgroundUrl: 'blurred',
})
const front = photo('front', 'a')
const photos = [front, photo('attach', 'b'), photo('attach', 'c'), photo('attach', 'd')]
/**
 * The number in each URL is the position of the result, so `new2` is the third one.
 */
const results = (...codes: string[]) => codes.map((code, index) => ({ code, coveredImgUrl: `new${index}` }))
const getShownUrls = (list: EditablePhoto[]) =>
  list.map(photo => photo.coveredImgUrl || photo.blurredBackgroundUrl)

test.for([
  [
    'each sent photo gets its own covered version',
    results('attach', 'front', 'attach'),
    ['new1', 'blurred', 'new0', 'new2'],
  ],
  [
    'extra photos stay unchanged if the result of one of them is missing',
    results('front', 'attach'),
    ['new0', 'blurred', 'blurred', 'blurred'],
  ],
] as const)('%s', ([, resultCodes, expected]) => {
  // The photo `b` isn't sent and must stay blurred. The sent photos are the same objects as in
  // `photos`, because extra photos are found by identity.
  const sentPhotos = [front, photos[2]!, photos[3]!]
  expect(getShownUrls(applyCoveredVersions(photos, sentPhotos, [...resultCodes]))).toEqual(expected)
})
