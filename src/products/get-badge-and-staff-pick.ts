import type { ProductRecord } from '../client/records/product'
import { isPresent } from '../tools/is-blank'

/**
 * The badge of a product, like "Sale", and whether the store's staff recommend it. Both belong to the chosen
 * option: a discount on one bottle size must not show for another.
 */
export function getBadgeAndStaffPick({ option, merchants }: ProductRecord) {
  // As long as no option is chosen, the badge of any option shows.
  const options = option ? [option] : (merchants?.[0]?.product_options ?? [])
  const badge = options.find(other => other.badge)?.badge
  const isStaffPick = options.some(({ staff_pick }) => staff_pick === true)
  return {
    badge: isPresent(badge) ? badge : undefined,
    isStaffPick,
    staffNotes: isStaffPick
      ? options.find(other => other.staff_pick_description)?.staff_pick_description
      : undefined,
  }
}
