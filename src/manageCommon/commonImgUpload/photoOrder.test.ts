import { expect, test } from 'vitest'
import type { FilledSlot } from '@/blocks/photo/photoSlots'
import { dragRecords, refilled } from './photoOrder'

const slot = (code: string, url = ''): FilledSlot => ({ code, name: code, typeCode: 'vehicle', url })
const photo = (code: string, url: string): FilledSlot => ({
  ...slot(code, url),
  id: `id-${url}`,
  coveredImgUrl: `${url}-covered`,
  blurredBackgroundUrl: '',
  originalUrl: `${url}-original`,
})

test('a picture moves with all its versions, the places stay', () => {
  const list = [photo('front', 'a'), photo('rear', 'b'), slot('side')]
  expect(refilled(list, [1, 2, 0])).toEqual([
    { ...photo('front', 'b') },
    { ...slot('rear'), id: '', coveredImgUrl: '', blurredBackgroundUrl: '', originalUrl: '' },
    { ...photo('side', 'a') },
  ])
  expect(refilled(list, [0, 1, 2])).toEqual(list)
})

test('further places that lost their pictures go', () => {
  const list = [slot('front'), slot('rear'), photo('attach', 'a'), photo('attach', 'b')]
  expect(refilled(list, [2, 3, 0, 1]).map(({ code, url }) => [code, url])).toEqual([
    ['front', 'a'],
    ['rear', 'b'],
  ])
})

test('tells for the first 18 places where their new pictures came from', () => {
  const before = Array.from({ length: 20 }, (_, at) => photo(`p${at}`, `u${at}`))
  before[2] = slot('p2')
  const order = before.map((_, at) => at)
  const swap = (one: number, other: number) => ([order[one], order[other]] = [order[other]!, order[one]!])
  swap(0, 2)
  swap(17, 19)
  const records = dragRecords(before, refilled(before, order))
  expect(records.map(it => [it.newFileCode, it.oldFileCode, it.url, it.coveredImgUrl])).toEqual([
    ['p0', 'p2', '', ''],
    ['p2', 'p0', 'u0', 'u0-covered'],
    ['p17', 'p19', 'u19', 'u19-covered'],
  ])
})
