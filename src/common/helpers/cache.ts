import { getProvinceCityArea } from '@/common/api/module/basicManage'
import { getConfigDetection } from '@/common/api/module/configManage'
import { generateBySwitchTenant, getByGroupCode, getStoreList } from '@/common/api/module/default'
import { getListFirstCharValues } from '@/common/api/module/sassV5'
import { getIndexMenuSet, getSystemByUser, getUnreadCont } from '@/common/api/module/system'
import { outdated, type ResponseEnvelope } from '@/common/api/request'
import {
  useBaseConfigInfoStore,
  useCommonStore,
  useMessageInfoStore,
  useStore,
  useUserInfoStore,
  type DictionaryItem,
  type StoreInfo,
  type TreeNode,
  type UserInfo,
} from '@/store'
import { dictionaries, emptyDictionaries } from '@/store/common'
import { initApp } from './appHandle'
import { logUserSystem } from './networkInfo'
import { forgetFormerUser } from './session'

const everywhere: StoreInfo = { areaID: '', areaName: '', storeID: '', storeName: '' }

/** Commits an answer when it comes. A failure was told to the user; the store keeps what it has. */
function load<Data>(answer: Promise<ResponseEnvelope<Data>>, commit: (data: Data) => void): void {
  answer.then(
    ({ data }) => commit(data),
    failure => failure instanceof Error && failure !== (outdated as unknown) && console.error(failure),
  )
}

/** Loads what every screen takes from the store, after a sign-in and at each launch with one. */
export function cacheInit(): void {
  if (!useUserInfoStore().token) return
  void cacheUserInfo()
  cacheProvinceCity()
  const common = useCommonStore()
  load(getListFirstCharValues({}), brands => common.addBrandList(brands ?? []))
  load(getByGroupCode({}), items => common.addBaseInfo(byGroup(items ?? [])))
  cacheConfigInfo()
  messageCount()
  void logUserSystem('已登录')
}

function byGroup(items: DictionaryItem[]) {
  const lists = emptyDictionaries()
  for (const item of items) {
    const name = dictionaries[item.groupCode as keyof typeof dictionaries]
    if (name) lists[name].push(item)
  }
  return lists
}

/** The latest user load: the answers to an earlier one commit nothing. */
let userLoad = 0

/** The user's record and what follows from it: tools, scope, region tree, home menu. */
export async function cacheUserInfo(switched = false): Promise<void> {
  const current = ++userLoad
  try {
    const { data: user } = await getSystemByUser()
    if (current !== userLoad || !user) return
    const { currSwitchTenantId, tenantId } = user
    // The user had changed to another institution: its token comes first, then everything is loaded with it.
    // Once only, lest a service that keeps the old record be asked for ever.
    if (!switched && currSwitchTenantId && String(currSwitchTenantId) !== String(tenantId)) {
      const { data } = await generateBySwitchTenant({ tenantId: currSwitchTenantId })
      if (current !== userLoad || !data?.token) return
      useUserInfoStore().addToken(data.token)
      return void cacheUserInfo(true)
    }
    commitUser(user)
  } catch (failure) {
    if (failure instanceof Error) console.error(failure)
  }
}

function commitUser(user: UserInfo): void {
  forgetFormerUser(user)
  useUserInfoStore().addUserInfo(user)
  useBaseConfigInfoStore().initManageTool()
  useStore().mutationsStore(everywhere)
  load(getStoreList({}), tree => commitTree(tree ?? []))
  initApp()
  load(getIndexMenuSet({ userId: user.id! }), menu => {
    const config = useBaseConfigInfoStore()
    const tools = config.manageTool.flatMap(group => group.children)
    const chosen = (code: unknown) => tools.filter(tool => String(tool.code ?? '') === String(code ?? ''))
    if (menu?.isSetMenu) config.changeHomeTool(menu.menuList.flatMap(({ menuCode }) => chosen(menuCode)))
  })
}

/** A user who may see one store works in it without choosing it. */
function commitTree(regions: TreeNode[]): void {
  const store = useStore()
  const tree = regions.map(region => (region.value === null ? { ...region, children: [] } : region))
  const stores = tree.flatMap(region => (region.children ?? []).map(shop => ({ region, shop })))
  const only = stores.length === 1 ? stores[0] : undefined
  store.mutationsStoreList(only ? tree.filter(region => region.value !== null) : tree)
  if (!only) return
  store.mutationsStore({
    areaID: only.region.value || '',
    areaName: only.region.label || '',
    storeID: only.shop.value || '',
    storeName: only.shop.label || '',
  })
}

export function cacheConfigInfo(): void {
  load(getConfigDetection(), config => useStore().mutationsAppConfig(config))
}

export function messageCount(): void {
  load(getUnreadCont(), text => useMessageInfoStore().setTabBadge({ index: 2, text }))
}

export function cacheProvinceCity(): void {
  load(getProvinceCityArea({}), tree => useCommonStore().addCityList(tree ?? []))
}
