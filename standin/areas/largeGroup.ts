import dayjs from 'dayjs'
import type { TreeNode } from '@/common/api/types/common'
import { on } from '../api'
import { cars } from '../records/cars'
import { customers } from '../records/customers'
import { dictionaries, addedEntries } from '../records/dictionaries'
import { getViews } from '../records/listViews'
import { messages } from '../records/messages'
import { getInitialPermissions, regions, staff, stores } from '../records/institution'
import type { World } from '../world'

/**
 * A dealer group fifty times as large, by POST to /standin/standin/largeGroup before the world is asked anything else:
 * all other records derive from these. Its names are long and begin alike.
 */
on.post(
  'standin/largeGroup',
  ({ world }) => {
    moreStores(world)
    moreStaff(world)
    moreCars(world)
    moreSources(world)
    moreChoices(world)
    moreMessages(world)
  },
  { open: true },
)

/** Fills up a list with rows like its first ones. */
function fill<Row>(rows: Row[], length: number, make: (like: Row, at: number) => Partial<Row>): void {
  const first = [...rows]
  for (let at = rows.length; at < length; at++) {
    const like = structuredClone(first[at % first.length]!)
    rows.push({ ...like, ...make(like, at) })
  }
}

function moreStores(world: World): void {
  fill(world.get(regions), 30, (_, at) => ({ id: 11 + at, name: `第${at + 1}大区` }))
  fill(world.get(stores), 400, ({ fullName }, at) => {
    const name = `${fullName}第${at + 1}直营展厅`
    return { id: 101 + at, code: `HY${101 + at}`, name, fullName: name, regionId: 11 + (at % 30) }
  })
}

function moreStaff(world: World): void {
  fill(world.get(staff), 1500, ({ nickname }, at) => {
    const { id: storeId, regionId } = world.get(stores)[at % 400]!
    // A store's manager, salesperson or appraiser.
    const positionId = 3 + (at % 3)
    return {
      ...{ id: at + 1, username: `staff${at}`, password: `staff${at}123`, nickname: `${nickname}${at}` },
      ...{ mobile: `1380572${1000 + at}`, positionId, regionId, storeId },
      ...getInitialPermissions(positionId, regionId, storeId),
    }
  })
}

/** The first one has more photos than any other. */
function moreCars(world: World): void {
  fill(world.get(cars), 8000, ({ form, pricings }, at) => {
    const { id: storeId, name: storeName } = world.get(stores)[at % 400]!
    return {
      id: world.nextId(),
      createUser: world.get(staff)[25 + (at % 1475)]!.nickname,
      pricings: pricings.map(it => ({ ...it, id: world.nextId() })),
      form: { ...form, vin: `${form.vin.slice(0, -5)}${10000 + at}`, storeId, storeName },
    }
  })
  fill(world.get(cars)[0]!.form.carImgList, 106, ({ url }, at) => ({
    id: 5000 + at,
    url: url!.replace('/car/', `/${at}/car/`),
  }))
}

const entries = (length: number, first: number, label: string): TreeNode[] =>
  Array.from({ length }, (_, at) => ({ value: first + at, label: `${label}${at + 1}` }))

function moreSources(world: World): void {
  const like = dictionaries.find(it => it.groupCode === 'XSLY')!
  const sources = entries(300, 5001, '合作渠道推荐')
  world.get(addedEntries).push(...sources.map(it => ({ ...like, code: String(it.value), name: it.label })))
  fill(world.get(customers), 600, (_, at) => ({
    id: world.nextId(),
    phone: `1390573${1000 + at}`,
    sourceCode: String(5001 + (at % 300)),
  }))
}

const seriesByBrand = entries(80, 1001, '品牌').map(brand => ({
  ...brand,
  children: entries(75, Number(brand.value) * 100, `${brand.label}车系`),
}))
const longChoice = { value: '599', label: '国六b（含排放检测合格的进口及平行进口车辆）' }

/** In the filters of cars. */
function moreChoices(world: World): void {
  const more: Record<string, TreeNode[]> = { seriesId: seriesByBrand, emissionStd: [longChoice] }
  for (const field of getViews(world, 'stock_manage').flatMap(it => it.filterFields)) {
    const own = more[field.fieldName]
    if (own) field.list = [...(field.list ?? []), ...own]
  }
}

function moreMessages(world: World): void {
  fill(world.get(messages), 1500, (_, at) => ({
    id: world.nextId(),
    time: dayjs()
      .subtract(Math.floor(at / 50), 'day')
      .format('YYYY-MM-DD HH:mm'),
  }))
}
