import { getProvinceCityArea } from '@/common/api/module/basicManage'
import { getConfigDetection } from '@/common/api/module/configManage'
import { generateBySwitchTenant, getByGroupCode, getStoreList } from '@/common/api/module/default'
import { getListFirstCharValues } from '@/common/api/module/sassV5'
import { getIndexMenuSet, getSystemByUser, getUnreadCont } from '@/common/api/module/system'
import type { RequestControl, ResponseEnvelope } from '@/common/api/request'
import type { Id, TreeNode } from '@/common/api/types/common'
import type { UserInfo } from '@/common/api/types/system'
import { lineBack } from '@/host/line'
import {
  useBaseConfigInfoStore,
  useCommonStore,
  useMessageInfoStore,
  useStore,
  useUserInfoStore,
  listOf,
  type StoreInfo,
} from '@/store'
import { initApp } from './appHandle'
import { logFault } from './logFault'
import { logUserSystem } from './networkInfo'
import { same } from './same'
import { forgetUser, takeLeft } from './session'

/**
 * Commits an answer when it comes, unless another sign-in or institution has taken over since. A failure was
 * told to the user; the store keeps what it has. Gives whether nothing is left to be asked.
 */
async function load<Data>(request: Promise<ResponseEnvelope<Data>>, commit: (data: Data | null) => unknown) {
  const user = useUserInfoStore()
  const { token } = user
  try {
    const { data } = await request
    if (token === user.token) await commit(data)
    return true
  } catch (failure) {
    logFault(failure)
    return token !== user.token
  }
}

const firstPause = 3000
const longestPause = 60_000

/** Asks until it comes, silently from the second time on. */
async function persist(ask: (control: RequestControl) => Promise<boolean>): Promise<void> {
  const users = useUserInfoStore()
  const { token } = users
  let control: RequestControl = {}
  for (let pause = firstPause; !(await ask(control)); pause = Math.min(pause * 2, longestPause)) {
    await Promise.race([lineBack(), new Promise(resolve => setTimeout(resolve, pause))])
    if (token !== users.token) return
    control = { hideLoading: true, hideErrorToast: true }
  }
}

type Ask<Data> = (control: RequestControl) => Promise<ResponseEnvelope<Data>>
const loadUntilItComes = <Data>(ask: Ask<Data>, commit: (data: Data | null) => unknown) =>
  persist(control => load(ask(control), commit))

/** The same for a list that is kept: an answer without one says nothing new. */
const loadList = <Row>(ask: Ask<Row[]>, commit: (rows: Row[]) => void) =>
  loadUntilItComes(ask, rows => listOf(rows).length && commit(rows!))

/** All regions and stores. */
const everywhere = (): StoreInfo => ({ areaID: '', areaName: '', storeID: '', storeName: '' })

/** Goes on with another sign-in or institution: what is asked from now on must not name a store of the former one. */
export function takeToken(token: string, switched = false): void {
  const users = useUserInfoStore()
  // Until the record comes that belongs to the token, nothing may name the former institution.
  if (switched) users.addUserInfo({ id: users.userInfo.id })
  users.addToken(token)
  useStore().mutationsStore(everywhere())
  cacheInit(switched)
}

/** Loads what every screen takes from the store, after a sign-in and at each launch with one. */
export function cacheInit(switched = false): void {
  if (!useUserInfoStore().token) return
  void cacheUserInfo(switched)
  cacheLists()
  void logUserSystem('已登录')
}

function cacheLists(): void {
  const common = useCommonStore()
  cacheProvinceCity()
  void loadList(getListFirstCharValues, common.addBrandList)
  void loadList(getByGroupCode, common.addBaseInfo)
  cacheConfigInfo()
  messageCount()
}

/**
 * The user's record and what follows from it: tools, scope, region tree, home menu. Nothing on the phone says whose it
 * is before, so it is asked for until it comes.
 */
export const cacheUserInfo = (switched = false): Promise<void> =>
  persist(control => load(getSystemByUser(control), takeUser(switched, control)))

const takeUser =
  (switched: boolean, control: RequestControl) =>
  (user: UserInfo | null): void | Promise<void> => {
    // Taken for another user, it would empty the phone.
    if (!user?.id) throw new Error('no user in the answer')
    const { tenantId, currSwitchTenantId: chosen } = user
    // Switches once only, lest a service that keeps the old record be asked for ever.
    if (chosen && !same(chosen, tenantId) && !switched) return switchTenant(chosen, control)
    forgetFormerUser(user)
    commitUser(user)
  }

/** The user had changed to another institution: its token comes first, then everything is loaded with it. */
async function switchTenant(tenantId: Id, control: RequestControl): Promise<void> {
  const users = useUserInfoStore()
  const { token } = users
  const { data } = await generateBySwitchTenant({ tenantId, ...control })
  if (data?.token && token === users.token) takeToken(data.token, true)
}

/** When somebody else has signed in on this phone, nothing stays; what had already come is loaded again. */
function forgetFormerUser(user: UserInfo): void {
  const users = useUserInfoStore()
  const { token, userInfo: former } = users
  if (!former.id || same(former.id, user.id)) return
  forgetUser()
  users.addToken(token)
  cacheLists()
}

function commitUser(user: UserInfo): void {
  const [store, config] = [useStore(), useBaseConfigInfoStore()]
  const left = takeLeft(user)
  useUserInfoStore().addUserInfo(user)
  config.initManageTool()
  store.mutationsStore(everywhere())
  /** What was chosen before the stores came holds. */
  const scope = () => (store.storeInfo.areaID ? store.storeInfo : left)
  void loadUntilItComes(getStoreList, tree => commitTree(listOf(tree), scope()))
  initApp()
  void loadUntilItComes(
    control => getIndexMenuSet({ userId: user.id!, ...control }),
    menu => config.takeMenu(menu),
  )
}

/** Stores or regions were added, changed or removed: everybody chooses from what is there now. */
export function cacheStores(): void {
  void loadList(getStoreList, regions => commitTree(regions, useStore().storeInfo))
}

/** A user who may see one store works in it without choosing it; one who comes back, where the session had ended. */
function commitTree(regions: TreeNode[], left?: StoreInfo): void {
  const store = useStore()
  const tree = regions.map(region => (region.value === null ? { ...region, children: [] } : region))
  const stores = tree.flatMap(region => (region.children ?? []).map(shop => ({ region, shop })))
  const only = stores.length === 1 ? stores[0] : undefined
  store.mutationsStoreList(only ? tree.filter(({ value }) => value !== null) : tree)
  if (!only) {
    const isThere = (node: TreeNode, id: unknown) => !id || same(node.value, id)
    const known = tree.find(
      it =>
        isThere(it, left?.areaID) &&
        (!left?.storeID || it.children?.some(shop => isThere(shop, left.storeID))),
    )
    if (left?.areaID) store.mutationsStore(known ? left : everywhere())
    return
  }
  store.mutationsStore({
    areaID: only.region.value || '',
    areaName: only.region.label || '',
    storeID: only.shop.value || '',
    storeName: only.shop.label || '',
  })
}

export function cacheConfigInfo(): void {
  void loadUntilItComes(getConfigDetection, config => useStore().mutationsAppConfig(config))
}

export function messageCount(): void {
  void loadUntilItComes(getUnreadCont, count =>
    useMessageInfoStore().setTabBadge({ index: 2, text: count ?? 0 }),
  )
}

export function cacheProvinceCity(): void {
  void loadList(getProvinceCityArea, useCommonStore().addCityList)
}
