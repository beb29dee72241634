import type { BadgeRecord } from '../client/records/product'
import { badgeLabel } from '../models/option-texts'
import { isPresent } from '../tools/is-blank'

interface OptionBadgeProps {
  badge: BadgeRecord
  /** The store's own style for the badge, in place of the usual colours. */
  customStyle?: string | Record<string, string>
}

/** The badge of a product's option, for example "Sale" for one bottle size. */
export function OptionBadge({ badge, customStyle }: OptionBadgeProps) {
  const colors = isPresent(customStyle)
    ? ''
    : 'pm-discount-banner-alt-color pm-primary-alt-background'
  return (
    <span class={`pm-badge ${colors}`} style={customStyle}>
      {badgeLabel(badge)}
    </span>
  )
}
