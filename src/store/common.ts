import { defineStore } from 'pinia'
import type { BrandGroup, DictionaryItem, TreeNode } from './types'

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

export type DictionaryName = (typeof dictionaries)[keyof typeof dictionaries]
export type Dictionaries = Record<DictionaryName, DictionaryItem[]>

export const emptyDictionaries = () =>
  Object.fromEntries(Object.values(dictionaries).map(name => [name, []])) as unknown as Dictionaries

export const useCommonStore = defineStore('common', {
  state: () => ({
    ...emptyDictionaries(),
    customerSex: [
      { name: '男', code: 1 },
      { name: '女', code: 2 },
    ] as DictionaryItem[],
    /** Provinces, cities and districts. */
    cityList: [] as TreeNode[],
    brandList: [] as BrandGroup[],
    intentionLevel: [] as DictionaryItem[],
  }),
  actions: {
    addBaseInfo(lists: Partial<Dictionaries> | null) {
      if (lists) this.$patch(state => void Object.assign(state, lists))
    },
    addCityList(tree: TreeNode[]) {
      this.cityList = tree
    },
    addBrandList(brands: BrandGroup[]) {
      this.brandList = brands
    },
    addIntentionLevel(levels: DictionaryItem[]) {
      this.intentionLevel = levels
    },
  },
})
