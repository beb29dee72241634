import type { ProductRecord } from '../client/records/product'
import { isPresent } from '../tools/is-blank'

/**
 * The badge and the staff pick of the chosen option, or of any option while none is chosen. A
 * discount on one option must not show for another.
 */
export function badgeAndStaffPick({ option, merchants }: ProductRecord) {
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
