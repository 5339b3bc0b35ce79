import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { orDash } from '@/components/cards/format'

/** Who may not see a price reads "*", also where there is none. */
const priceFor = (perm: string) => (price: unknown) => (isHaveAuthority(perm) ? orDash(price, '元') : '*')

export const formatStartingPrice = priceFor('common:starting_price:view')
export const formatReservePrice = priceFor('common:reserve_price:view')
