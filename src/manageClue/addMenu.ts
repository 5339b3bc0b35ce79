import type { MenuEntry } from '@/blocks/listView'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'

const entries: [perm: string, entry: MenuEntry][] = [
  [
    'purchase_lead:add',
    {
      text: '新增采购线索',
      icon: 'app-icon/clue/001.png',
      url: '/manageClue/cluePurchaseAdd/cluePurchaseAdd',
    },
  ],
  [
    'sale_lead:add',
    { text: '新增销售线索', icon: 'app-icon/clue/002.png', url: '/manageClue/clueSaleAdd/clueSaleAdd' },
  ],
]

/** The leads that the user may add, of one kind or of both. */
export const addMenu = (only?: 'purchase_lead:add' | 'sale_lead:add'): MenuEntry[] =>
  entries.filter(([perm]) => (!only || perm === only) && isHaveAuthority(perm)).map(([, entry]) => entry)
