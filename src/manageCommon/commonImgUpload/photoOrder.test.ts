/*
 * Checks how photos move between fixed slots, and which moves are reported. The helpers build an
 * empty slot and a filled one whose other versions derive from its url, so a result shows whose
 * files went where. An order holds, for each slot position, the index of the slot whose photo goes
 * there.
 */
import { expect, test } from 'vitest'
import type { FilledSlot } from '@/blocks/photo/photoSlots'
import { getMovedPhotos, reorderPhotos } from './photoOrder'

const slot = (code: string, url = ''): FilledSlot => ({ code, name: code, typeCode: 'vehicle', url })
const photo = (code: string, url: string): FilledSlot => ({
  ...slot(code, url),
  id: `id-${url}`,
  coveredImgUrl: `${url}-covered`,
  blurredBackgroundUrl: '',
  originalUrl: `${url}-original`,
})

test('reorderPhotos moves each photo with all its versions, and the slots stay in place', () => {
  const list = [photo('front', 'a'), photo('rear', 'b'), slot('side')]
  // Position 1 takes its content from the empty slot at index 2, so `rear` keeps its code and gets
  // empty strings.
  expect(reorderPhotos(list, [1, 2, 0])).toEqual([
    { ...photo('front', 'b') },
    { ...slot('rear'), id: '', coveredImgUrl: '', blurredBackgroundUrl: '', originalUrl: '' },
    { ...photo('side', 'a') },
  ])
  expect(reorderPhotos(list, [0, 1, 2])).toEqual(list)
})

test('reorderPhotos removes additional slots that end up empty', () => {
  const list = [slot('front'), slot('rear'), photo('attach', 'a'), photo('attach', 'b')]
  expect(reorderPhotos(list, [2, 3, 0, 1]).map(({ code, url }) => [code, url])).toEqual([
    ['front', 'a'],
    ['rear', 'b'],
  ])
})

test('getMovedPhotos returns the previous slot of each moved photo in the first 18 slots', () => {
  const before = Array.from({ length: 20 }, (_, index) => photo(`p${index}`, `u${index}`))
  before[2] = slot('p2')
  const order = before.map((_, index) => index)
  const swap = (a: number, b: number) => ([order[a], order[b]] = [order[b]!, order[a]!])
  swap(0, 2)
  // Index 17 is the last one reported: `p17` yields a record, but `p19`, which receives `u17`,
  // doesn't.
  swap(17, 19)
  const records = getMovedPhotos(before, reorderPhotos(before, order))
  expect(
    records.map(record => [record.newFileCode, record.oldFileCode, record.url, record.coveredImgUrl]),
  ).toEqual([
    ['p0', 'p2', '', ''],
    ['p2', 'p0', 'u0', 'u0-covered'],
    ['p17', 'p19', 'u19', 'u19-covered'],
  ])
})
