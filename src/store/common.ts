import { defineStore } from 'pinia'
import type { BrandGroup } from '@/common/api/types/brandModel'
import type { TreeNode } from '@/common/api/types/common'
import type { DictionaryItem } from '@/common/api/types/configManage'
import { storage } from '@/host/storage'
import { ensureArray, ensureObject } from './shape'

const cityKey = '_common_city_'
const dictionaryKey = '_common_base_'

/** The business dictionaries: the group code of the configuration service and the list it fills. */
export const dictionaries = {
  CUSJB: 'customerLevel',
  CUSXQ: 'customerInterest',
  CUSZY: 'customerOccupation',
  XSLY: 'customerSource',
  CUSSET: 'customerType',
  CLLX: 'carType',
  CSLX: 'carBodyType',
  YS: 'colorList',
  GJLX: 'followUpType',
  PFBZ: 'emissionStandard',
  GZD: 'focus',
  XSLC: 'mileage',
  BSX: 'transmission',
  FKFS: 'payment',
  ZBYY: 'defeatReason',
  LDPZ: 'highlightsConfigure',
  SGLX: 'acquisitionType',
  GZSZT: 'purchaseTaxStatus',
  BZZT: 'certificateProcessingStatus',
  CGLY: 'purchaseType',
  CZBG: 'certificateChange',
  SYXZ: 'natureOfUse',
  KCLX: 'busType',
  FYZC: 'costType',
  CLWT: 'vehicleProblemList',
  XSFS: 'saleType',
  FYSR: 'incomeList',
  SKFS: 'collectionModelList',
  BXZL: 'QD_BXZLList',
  e_contract_user_document_type: 'Document_type',
} as const

type Dictionaries = Record<(typeof dictionaries)[keyof typeof dictionaries], DictionaryItem[]>

const byGroup = (items: unknown) => {
  const entries = ensureArray<DictionaryItem>(items).filter(it => ensureObject<DictionaryItem>(it).groupCode)
  return Object.fromEntries(
    Object.entries(dictionaries).map(([group, name]) => [name, entries.filter(it => it.groupCode === group)]),
  ) as Dictionaries
}

/** Lists of the service. The last ones come from storage at the start, so that forms work before the answers. */
export const useCommonStore = defineStore('common', {
  state: () => ({
    ...byGroup(storage.get(dictionaryKey)),
    /** Provinces, cities and districts. */
    cityList: ensureArray<TreeNode>(storage.get(cityKey)),
    brandList: [] as BrandGroup[],
  }),
  actions: {
    /** Takes the entries of all dictionaries in one list. */
    addBaseInfo(items: DictionaryItem[]) {
      storage.set(dictionaryKey, items)
      this.$patch(byGroup(items))
    },
    addCityList(tree: TreeNode[]) {
      storage.set(cityKey, tree)
      this.cityList = tree
    },
    addBrandList(brands: BrandGroup[]) {
      this.brandList = brands
    },
  },
})
