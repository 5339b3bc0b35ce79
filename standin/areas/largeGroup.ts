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
 * Makes the dealer group fifty times as large, to test the app with long lists and long names. Send this request (POST
 * /standin/standin/largeGroup) before any other one, because other records are created from the stores and staff.
 */
on.post(
  'standin/largeGroup',
  ({ world }) => {
    addStores(world)
    addStaff(world)
    addCars(world)
    addCustomerSources(world)
    addFilterOptions(world)
    addMessages(world)
  },
  { open: true },
)

/**
 * Adds rows to a list until it has the given length. New rows are copies of the existing ones. `getChanges` returns the
 * fields that differ.
 */
function extendList<Row>(
  rows: Row[],
  length: number,
  getChanges: (original: Row, index: number) => Partial<Row>,
): void {
  const originals = [...rows]
  for (let index = rows.length; index < length; index++) {
    const original = structuredClone(originals[index % originals.length]!)
    rows.push({ ...original, ...getChanges(original, index) })
  }
}

/** Adds regions and stores until there are 30 regions and 400 stores. */
function addStores(world: World): void {
  extendList(world.get(regions), 30, (_, index) => ({ id: 11 + index, name: `第${index + 1}大区` }))
  extendList(world.get(stores), 400, ({ fullName }, index) => {
    const name = `${fullName}第${index + 1}直营展厅`
    return { id: 101 + index, code: `HY${101 + index}`, name, fullName: name, regionId: 11 + (index % 30) }
  })
}

/** Adds staff members until there are 1500. They are spread over all stores. */
function addStaff(world: World): void {
  extendList(world.get(staff), 1500, ({ nickname }, index) => {
    const { id: storeId, regionId } = world.get(stores)[index % 400]!
    // The ids of three positions: store manager, sales consultant and appraiser.
    const positionId = 3 + (index % 3)
    return {
      id: index + 1,
      username: `staff${index}`,
      password: `staff${index}123`,
      nickname: `${nickname}${index}`,
      mobile: `1380572${1000 + index}`,
      positionId,
      regionId,
      storeId,
      ...getInitialPermissions(positionId, regionId, storeId),
    }
  })
}

/** Adds cars until there are 8000. Also adds photos to the first car until it has 106. */
function addCars(world: World): void {
  const withNewIds = <Row extends { id: number }>(rows: Row[]) =>
    rows.map(row => ({ ...row, id: world.nextId() }))
  extendList(world.get(cars), 8000, ({ form, pricings, costs, overdueRemarks }, index) => {
    const { id: storeId, name: storeName } = world.get(stores)[index % 400]!
    return {
      id: world.nextId(),
      // The first 25 staff members are sample data. The new cars belong to the 1475 new ones.
      createUser: world.get(staff)[25 + (index % 1475)]!.nickname,
      // The ids must be unique, because the server finds these records by their id alone.
      pricings: withNewIds(pricings),
      costs: withNewIds(costs),
      overdueRemarks: withNewIds(overdueRemarks),
      form: { ...form, vin: `${form.vin.slice(0, -5)}${10000 + index}`, storeId, storeName },
    }
  })
  extendList(world.get(cars)[0]!.form.carImgList, 106, ({ url }, index) => ({
    id: 5000 + index,
    // The copy of a photo gets its own URL, but shows the same drawing as the original.
    url: url!.replace('/car/', `/${index}/car/`),
  }))
}

const createOptions = (length: number, first: number, label: string): TreeNode[] =>
  Array.from({ length }, (_, index) => ({ value: first + index, label: `${label}${index + 1}` }))

/** Adds 300 sources to the dictionary, and customers who come from these sources. */
function addCustomerSources(world: World): void {
  const firstCode = 5001
  const originalSource = dictionaries.find(it => it.groupCode === 'XSLY')!
  const sources = createOptions(300, firstCode, '合作渠道推荐')
  world
    .get(addedEntries)
    .push(...sources.map(it => ({ ...originalSource, code: String(it.value), name: it.label })))
  extendList(world.get(customers), 600, (_, index) => ({
    id: world.nextId(),
    phone: `1390573${1000 + index}`,
    sourceCode: String(firstCode + (index % 300)),
  }))
}

const seriesByBrand = createOptions(80, 1001, '品牌').map(brand => ({
  ...brand,
  children: createOptions(75, Number(brand.value) * 100, `${brand.label}车系`),
}))
const longChoice = { value: '599', label: '国六b（含排放检测合格的进口及平行进口车辆）' }

/** Adds options to the filters of the car list. */
function addFilterOptions(world: World): void {
  const newOptionsByField: Record<string, TreeNode[]> = { seriesId: seriesByBrand, emissionStd: [longChoice] }
  const filterFields = getViews(world, 'stock_manage').flatMap(view => view.filterFields)
  for (const field of filterFields) {
    const newOptions = newOptionsByField[field.fieldName]
    if (newOptions) field.list = [...(field.list ?? []), ...newOptions]
  }
}

/** Adds messages until there are 1500, with 50 messages on each day. */
function addMessages(world: World): void {
  extendList(world.get(messages), 1500, (_, index) => ({
    id: world.nextId(),
    time: dayjs()
      .subtract(Math.floor(index / 50), 'day')
      .format('YYYY-MM-DD HH:mm'),
  }))
}
