import type { MenuEntry } from '@/blocks/listView'
import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'

/** The way to a new work order, for those who may add one. */
export const addMenu = (icon: string): MenuEntry[] =>
  isHaveAuthority('ticket:add')
    ? [{ text: '新增评估工单', icon, url: '/manageWorkOrder/assessAdd/assessAdd' }]
    : []
