import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { orDash } from '@/components/cards/format'

/** Returns a function that formats a price. Users without the permission see "*", even if there is no price. */
const createPriceFormatter = (perm: string) => (price: unknown) =>
  isHaveAuthority(perm) ? orDash(price, '元') : '*'

export const formatStartingPrice = createPriceFormatter('common:starting_price:view')
export const formatReservePrice = createPriceFormatter('common:reserve_price:view')
