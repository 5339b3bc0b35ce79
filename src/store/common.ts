import { defineStore } from 'pinia'
import type { BrandGroup } from '@/common/api/types/brandModel'
import type { TreeNode } from '@/common/api/types/common'
import type { DictionaryItem } from '@/common/api/types/configManage'
import { storage } from '@/host/storage'
import { ensureArray, ensureObject } from './shape'

const cityKey = '_common_city_'
const dictionaryKey = '_common_base_'

/**
 * The dictionaries: lists of options that the institution sets up. The key is the group code on the server, the value
 * is the name of the list in the store.
 */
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

/** Groups dictionary items by their dictionary. Skips damaged items. */
function groupByDictionary(items: unknown): Dictionaries {
  const validItems = ensureArray<DictionaryItem>(items).filter(
    item => ensureObject<DictionaryItem>(item).groupCode,
  )
  const lists = Object.entries(dictionaries).map(([groupCode, name]) => {
    const dictionaryItems = validItems.filter(item => item.groupCode === groupCode)
    return [name, dictionaryItems]
  })
  return Object.fromEntries(lists)
}

/**
 * Lists that forms offer as options: dictionaries, areas and car brands. Dictionaries and areas are also stored on the
 * phone, so that forms work before the current lists have loaded.
 */
export const useCommonStore = defineStore('common', {
  state: () => ({
    ...groupByDictionary(storage.get(dictionaryKey)),
    /** Provinces, cities and districts. */
    cityList: ensureArray<TreeNode>(storage.get(cityKey)),
    brandList: [] as BrandGroup[],
  }),
  actions: {
    /** Replaces all dictionaries. `items` contains the entries of all of them in one list. */
    addBaseInfo(items: DictionaryItem[]) {
      storage.set(dictionaryKey, items)
      this.$patch(groupByDictionary(items))
    },
    /** Replaces the provinces, cities and districts. */
    addCityList(areas: TreeNode[]) {
      storage.set(cityKey, areas)
      this.cityList = areas
    },
    addBrandList(brands: BrandGroup[]) {
      this.brandList = brands
    },
  },
})
