import { on, Refusal, type Call } from '../api'
import { filtered } from '../listQuery'
import { areas, dictionaries, moreEntries } from '../records/dictionaries'
import { defaultView, listTypes, newView, viewOf, viewsOf, type ListView } from '../records/listViews'
import { managedStores, storeTree } from '../records/organisation'

on.get('erp-manage-config/configDictionary/getByGroupCode', ({ world }) => [
  ...dictionaries,
  ...world.of(moreEntries),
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

/** Days until the next follow-up of each intention level. */
on.get('erp-manage-config/configCustomerLevel/list', () =>
  Object.entries({ H级: 1, A级: 3, B级: 7, C级: 15 }).map(([name, day]) => ({ code: name[0], name, day })),
)

// Configurable lists

/** The filter fields as the user may use them: stores to choose are those he manages. */
const filterFields = ({ world, userId }: Call, view: ListView) =>
  view.filterFields.map(field =>
    field.fieldType === 'region_store_select'
      ? { ...field, list: storeTree(world, managedStores(world, userId)) }
      : field,
  )

on.get('erp-manage-config/v1/list-types', call => {
  const { typeCode: module, storeId, regionId } = call.params
  return [...listTypes]
    .filter(([, type]) => type.module === module)
    .map(([typeCode, { typeName, moduleType, rows }]) => {
      const list = viewsOf(call.world, typeCode).map(({ listId, listName }) => {
        const num = filtered(rows(call.world), { ...call, params: { listId, storeId, regionId } }).length
        return { listId, listName, num }
      })
      const own = moduleType && { moduleType, num: list[0]?.num, listId: list[0]?.listId }
      return { typeName, typeCode, list, ...own }
    })
})

on.get('erp-manage-config/v1/list/{id}/siblingList', ({ world, params }) =>
  viewsOf(world, viewOf(world, params.id)?.typeCode ?? '').map(({ listId, listName }) => ({
    value: listId,
    label: listName,
  })),
)

on.get('erp-manage-config/v1/list/{listId}/fields', call => {
  const view = viewOf(call.world, call.params.listId)
  return { filterFields: view ? filterFields(call, view) : [], sortFields: view?.sortFields ?? [] }
})

on.get(
  'erp-manage-config/v1/list/getUserInStockListId',
  ({ world }) => defaultView(world, 'stock_manage').listId,
)

on.put('erp-manage-config/v1/list/{listId}/filterConfig', ({ world, params }) => {
  const view = viewOf(world, params.listId)
  if (view) view.filterFields = [...(params as unknown as ListView['filterFields'])]
})

// The editor of the lists' views

const emptyView = (typeCode: string) => newView(typeCode, '', '', {})
const labelled = (typeCode: string, names: string[]) =>
  names.map(name => ({ fieldId: name, fieldName: name, fieldLabel: listTypes.get(typeCode)!.columns[name] }))

on.get('erp-manage-config/v1/list', ({ world, params }) => viewsOf(world, params.typeCode))

on.get('erp-manage-config/v1/list/detail', call => {
  const { typeCode, listId } = call.params
  const view = viewOf(call.world, listId) ?? emptyView(typeCode)
  const others = Object.keys(listTypes.get(typeCode)!.columns).filter(name => !view.columns.includes(name))
  return {
    name: view.listName,
    displayNum: view.columns.length,
    displayDetail: {
      selectedFields: labelled(typeCode, view.columns),
      unselectedFields: labelled(typeCode, others),
    },
    filterNum: view.filterFields.length,
    filterFields: filterFields(call, view),
    sortNum: view.sortFields.length,
    sortFields: view.sortFields,
    vehicleStatusList: [],
    vehicleStatusValues: view.vehicleStatusValues,
  }
})

on.get('erp-manage-config/v1/fields/filter', call => {
  const all = emptyView(call.params.typeCode)
  const selectedFields = filterFields(call, viewOf(call.world, call.params.listId) ?? all)
  const selected = selectedFields.map(field => field.fieldId)
  const unselectedFields = filterFields(call, all).filter(it => !selected.includes(it.fieldId))
  return { selectedFields, unselectedFields }
})

on.get('erp-manage-config/v1/fields/sort', ({ params }) => emptyView(params.typeCode).sortFields)

on.post('erp-manage-config/v1/list/save', ({ world, params }) => {
  if (!params.listName) throw new Refusal('A0400', '请输入列表名称')
  const start = emptyView(params.typeCode)
  const old = viewOf(world, params.listId)
  const view = old ?? { ...start, listId: world.nextId() }
  Object.assign(view, {
    listName: params.listName,
    columns: params.displayFieldIds,
    filterFields: params.filterFields.map((sent: Record<string, unknown>) => ({
      ...start.filterFields.find(field => field.fieldId === sent.fieldId),
      value: sent.defaultValue,
    })),
    sortFields: params.sortFields.map((sent: Record<string, unknown>, at: number) => ({
      isDefault: 0,
      ...start.sortFields.find(field => field.fieldId === sent.fieldId),
      ...{ id: `${view.listId}-${at}`, name: sent.name, orderBy: sent.orderBy },
    })),
    vehicleStatusValues: params.vehicleStatusDefaultValue.split(',').filter(Boolean),
  })
  if (!old) viewsOf(world, params.typeCode).push(view)
})

on.post('erp-manage-config/v1/list/{listId}/copy', ({ world, params }) => {
  const view = viewOf(world, params.listId)!
  const listName = `${view.listName}副本`.slice(-15)
  viewsOf(world, view.typeCode).push({
    ...structuredClone(view),
    listId: world.nextId(),
    listName,
    isDefault: 0,
  })
})

on.delete('erp-manage-config/v1/list/{listId}', ({ world, params }) => {
  const view = viewOf(world, params.listId)!
  const views = viewsOf(world, view.typeCode)
  views.splice(views.indexOf(view), 1)
})

on.put('erp-manage-config/v1/list/sort', ({ world, params }) => {
  const place = ({ listId }: ListView) => params.listIds.map(String).indexOf(String(listId))
  viewsOf(world, params.typeCode).sort((a, b) => place(a) - place(b))
})
