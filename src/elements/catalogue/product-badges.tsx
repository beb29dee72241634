/*
 * Draws a product's badges in two forms: as plain marks, or as buttons that open a list of
 * products. Each component gets the model from its own cache and draws the badges' own markup.
 * Without a product or badges, nothing renders, not even the empty wrapper.
 */
import { Component } from 'preact'
import { badgeLabel } from '../../models/option-texts'
import { inBackground } from '../../tools/in-background'
import { Markup } from '../../view/markup'
import { actions } from '../services/actions'
import { type ProductInput, ProductModelCache } from './product-model-cache'

/**
 * The limit holds for each component by itself. Of five badges, the first three show, in the
 * model's order.
 */
const MAX_BADGES = 3

/** A product's badges, as the store has designed them. */
export class ProductBadges extends Component<{ product?: ProductInput }> {
  private readonly modelCache = new ProductModelCache()

  render({ product }: { product?: ProductInput }) {
    const badges = this.modelCache.getModel(product)?.productBadges ?? []
    if (!badges.length) return null
    return (
      <div class="product-badges">
        {badges.slice(0, MAX_BADGES).map(({ badge_html }) => (
          <Markup text={badge_html} />
        ))}
      </div>
    )
  }
}

interface ProductBadgeButtonsProps {
  product?: ProductInput
  /** Shows the badges side by side, with captions below them. */
  isHorizontalView?: boolean
}

/** Badges that are buttons: each opens all products with the same badge. */
export class ProductBadgeButtons extends Component<ProductBadgeButtonsProps> {
  private readonly modelCache = new ProductModelCache()

  render({ product, isHorizontalView }: ProductBadgeButtonsProps) {
    const icons = this.modelCache.getModel(product)?.productBadgeIcons ?? []
    if (!icons.length) return null
    // The label shows once: as a caption in the horizontal view, otherwise as the button's
    // tooltip.
    return (
      <div class={`product-badge-icons ${isHorizontalView ? 'horizontal-view' : ''}`}>
        {icons.slice(0, MAX_BADGES).map(icon => (
          <button
            type="button"
            title={isHorizontalView ? undefined : badgeLabel(icon)}
            onClick={() => {
              // The group's id filters the products, and its name becomes the title of the list.
              // The click handler doesn't wait for the action to finish.
              const query_params = { filtered_group_id: icon.group_id }
              const params = { query_params, title: icon.group_name }
              inBackground(actions.performActions([{ type: 'openProducts', params }]))
            }}
          >
            <Markup text={icon.badge_html} />
            {isHorizontalView && <span class="pm-note">{badgeLabel(icon)}</span>}
          </button>
        ))}
      </div>
    )
  }
}
