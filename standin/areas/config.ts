import { on, ApiError, type ApiCall } from '../api'
import { filterRows } from '../listQuery'
import { areas, dictionaries, addedEntries } from '../records/dictionaries'
import {
  getDefaultView,
  listTypes,
  createView,
  findView,
  getViews,
  type ListView,
} from '../records/listViews'
import { getManagedStores, toStoreTree } from '../records/institution'

on.get('erp-manage-config/configDictionary/getByGroupCode', ({ world }) => [
  ...dictionaries,
  ...world.get(addedEntries),
])
on.get('erp-manage-basic/basicArea/getProvinceCityArea', () => areas, { open: true })

on.get('erp-manage-config/configBusiness/getConfig', () => ({
  groupId: 1,
  videoAppId: 'standin',
  videoSecert: 'standin',
  isOpenFreeRiskWarning: true,
  isCanEditNextFollowTime: true,
  isOpenVoiceToSubtitles: true,
  isOpenRemoteDetection: true,
  isOpenAutoClassification: true,
  openDetection20Sdk: true,
  isOpenCarDetectOptions: true,
}))

/** How many days after a follow-up the next one is due. A customer with the level H is called again after one day. */
on.get('erp-manage-config/configCustomerLevel/list', () =>
  Object.entries({ H级: 1, A级: 3, B级: 7, C级: 15 }).map(([name, day]) => ({ code: name[0], name, day })),
)

// Lists whose views and filters the user can change

/** Returns the filter fields of a view. In the field for stores, the user can only choose stores that they manage. */
const getFilterFields = ({ world, userId }: ApiCall, view: ListView) =>
  view.filterFields.map(field =>
    field.fieldType === 'region_store_select'
      ? { ...field, list: toStoreTree(world, getManagedStores(world, userId)) }
      : field,
  )

/**
 * Returns the lists on the first screen of a module. Each list has several views, and the screen shows the number of
 * rows in each view.
 */
on.get('erp-manage-config/v1/list-types', call => {
  const { typeCode: module, storeId, regionId } = call.params
  return [...listTypes]
    .filter(([, type]) => type.module === module)
    .map(([typeCode, { typeName, moduleType, rows }]) => {
      const list = getViews(call.world, typeCode).map(({ listId, listName }) => {
        const rowsOfView = filterRows(rows(call.world), { ...call, params: { listId, storeId, regionId } })
        return { listId, listName, num: rowsOfView.length }
      })
      const [firstView] = list
      const singleViewFields = moduleType && {
        moduleType,
        num: firstView?.num,
        listId: firstView?.listId,
      }
      return { typeName, typeCode, list, ...singleViewFields }
    })
})

on.get('erp-manage-config/v1/list/{id}/siblingList', ({ world, params }) =>
  getViews(world, findView(world, params.id)?.typeCode ?? '').map(({ listId, listName }) => ({
    value: listId,
    label: listName,
  })),
)

on.get('erp-manage-config/v1/list/{listId}/fields', call => {
  const view = findView(call.world, call.params.listId)
  return { filterFields: view ? getFilterFields(call, view) : [], sortFields: view?.sortFields ?? [] }
})

on.get(
  'erp-manage-config/v1/list/getUserInStockListId',
  ({ world }) => getDefaultView(world, 'stock_manage').listId,
)

on.put('erp-manage-config/v1/list/{listId}/filterConfig', ({ world, params }) => {
  const view = findView(world, params.listId)
  if (view) view.filterFields = [...(params as unknown as ListView['filterFields'])]
})

// Editor for the views of a list

/** Creates a view without a name and without selected values. It contains all filter fields of its list type. */
const createEmptyView = (typeCode: string) => createView(typeCode, '', '', {})
const toLabeledFields = (typeCode: string, names: string[]) =>
  names.map(name => ({ fieldId: name, fieldName: name, fieldLabel: listTypes.get(typeCode)!.columns[name] }))

on.get('erp-manage-config/v1/list', ({ world, params }) => getViews(world, params.typeCode))

on.get('erp-manage-config/v1/list/detail', call => {
  const { typeCode, listId } = call.params
  const view = findView(call.world, listId) ?? createEmptyView(typeCode)
  const allColumns = Object.keys(listTypes.get(typeCode)!.columns)
  const unselectedColumns = allColumns.filter(name => !view.columns.includes(name))
  return {
    name: view.listName,
    displayNum: view.columns.length,
    displayDetail: {
      selectedFields: toLabeledFields(typeCode, view.columns),
      unselectedFields: toLabeledFields(typeCode, unselectedColumns),
    },
    filterNum: view.filterFields.length,
    filterFields: getFilterFields(call, view),
    sortNum: view.sortFields.length,
    sortFields: view.sortFields,
    vehicleStatusList: [],
    vehicleStatusValues: view.vehicleStatusValues,
  }
})

on.get('erp-manage-config/v1/fields/filter', call => {
  const completeView = createEmptyView(call.params.typeCode)
  const view = findView(call.world, call.params.listId) ?? completeView
  const selectedFields = getFilterFields(call, view)
  const selectedIds = selectedFields.map(({ fieldId }) => fieldId)
  const unselectedFields = getFilterFields(call, completeView).filter(
    ({ fieldId }) => !selectedIds.includes(fieldId),
  )
  return { selectedFields, unselectedFields }
})

on.get('erp-manage-config/v1/fields/sort', ({ params }) => createEmptyView(params.typeCode).sortFields)

on.post('erp-manage-config/v1/list/save', ({ world, params }) => {
  if (!params.listName) throw new ApiError('A0400', '请输入列表名称')
  const emptyView = createEmptyView(params.typeCode)
  const existingView = findView(world, params.listId)
  const view = existingView ?? { ...emptyView, listId: world.nextId() }
  Object.assign(view, {
    listName: params.listName,
    columns: params.displayFieldIds,
    filterFields: params.filterFields.map(({ fieldId, defaultValue }: Record<string, unknown>) => ({
      ...emptyView.filterFields.find(field => field.fieldId === fieldId),
      value: defaultValue,
    })),
    sortFields: params.sortFields.map(
      ({ fieldId, name, orderBy }: Record<string, unknown>, index: number) => ({
        isDefault: 0,
        ...emptyView.sortFields.find(field => field.fieldId === fieldId),
        id: `${view.listId}-${index}`,
        name,
        orderBy,
      }),
    ),
    vehicleStatusValues: params.vehicleStatusDefaultValue.split(',').filter(Boolean),
  })
  if (!existingView) getViews(world, params.typeCode).push(view)
})

on.post('erp-manage-config/v1/list/{listId}/copy', ({ world, params }) => {
  const view = findView(world, params.listId)!
  const listName = `${view.listName}副本`.slice(-15)
  getViews(world, view.typeCode).push({
    ...structuredClone(view),
    listId: world.nextId(),
    listName,
    isDefault: 0,
  })
})

on.delete('erp-manage-config/v1/list/{listId}', ({ world, params }) => {
  const view = findView(world, params.listId)!
  const views = getViews(world, view.typeCode)
  views.splice(views.indexOf(view), 1)
})

on.put('erp-manage-config/v1/list/sort', ({ world, params }) => {
  const sortedIds: string[] = params.listIds.map(String)
  const getPosition = ({ listId }: ListView) => sortedIds.indexOf(String(listId))
  getViews(world, params.typeCode).sort((a, b) => getPosition(a) - getPosition(b))
})
