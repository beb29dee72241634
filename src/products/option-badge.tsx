import type { BadgeRecord } from '../client/records/product'
import { badgeLabel } from '../models/option-texts'
import { isPresent } from '../tools/is-blank'

interface OptionBadgeProps {
  badge: BadgeRecord
  /** How the store dresses it. The usual colours would win over its own. */
  look?: string | Record<string, string>
}

/** What a store wants to be seen of an option, like "Sale". */
export function OptionBadge({ badge, look }: OptionBadgeProps) {
  const colors = isPresent(look) ? '' : 'pm-discount-banner-alt-color pm-primary-alt-background'
  return (
    <span class={`pm-badge ${colors}`} style={look}>
      {badgeLabel(badge)}
    </span>
  )
}
