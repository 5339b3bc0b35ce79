import { isHaveAuthority } from '@/common/helpers/isHaveAuthority'
import { dash } from '@/components/cards/text'

/** Who may not see a price reads "*", also where there is none. */
const priceFor = (perm: string) => (price: unknown) => (isHaveAuthority(perm) ? dash(price, '元') : '*')

export const startingPriceText = priceFor('common:starting_price:view')
export const reservePriceText = priceFor('common:reserve_price:view')
