/*
 * Puts sort and style buttons above a `ProductsBrowser`, and keeps neither choice itself. The
 * current order and style arrive as props. A tap calls `onSortParamChange` or `onStyleChange`, and
 * the new choice shows once the parent passes it back in `queryParams` or `itemStyle`. The only
 * state here is whether the list of sort orders is open.
 */
import { Component, Fragment } from 'preact'
import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import type { PublicText } from '../../tools/public-text'
import { DropDownList } from '../drop-down-list'
import type { ProductListLayout } from '../navigation'
import { ProductsBrowser, type ProductsBrowserProps } from './products-browser'

/**
 * The omitted props are set in `render`, so a parent can't pass them. `itemStyle` is declared
 * again with a wider type, because `render` narrows it to one of the two styles.
 */
interface StoreProductsBrowsingProps
  extends Omit<
    ProductsBrowserProps,
    'itemStyle' | 'paging' | 'showNoMoreProducts' | 'bannersAmount'
  > {
  /** "list" shows rows. Any other text, or none, shows tiles. */
  itemStyle?: string
  onStyleChange(style: ProductListLayout): void
  onSortParamChange(order: string): void
}

/**
 * The first entry is also the fallback for an order that is missing or unknown, so moving it
 * changes the default. The names serve as keys in the open list and must differ.
 */
const SORT_ORDERS = [
  { name: 'Trending', order: '' },
  { name: 'Name: A to Z', order: 'name asc' },
  { name: 'Name: Z to A', order: 'name desc' },
  { name: 'Price: Low to High', order: 'price asc' },
  { name: 'Price: High to Low', order: 'price desc' },
] as const

const ITEM_STYLES = [
  { style: 'tile', icon: 'fa-th-large', label: 'Tiles' },
  { style: 'list', icon: 'fa-th-list', label: 'Rows' },
] as const

/** The store front's list of products, with buttons that sort it and switch between tiles and rows. */
export class StoreProductsBrowsing extends Component<StoreProductsBrowsingProps> {
  private isSortListOpen = false

  private sort(order: string) {
    // A tap on an entry falls inside the list's parent element, which `DropDownList` doesn't take
    // as a wish to close, so the list is closed here.
    this.isSortListOpen = false
    // `order` comes from `SORT_ORDERS`, so the event carries one of its fixed texts and nothing
    // that the shopper has typed.
    widgetAnalytics.trackEvent('StoreProductsBrowser', 'sortParamChanged', order as PublicText)
    this.props.onSortParamChange(order)
  }

  render(props: StoreProductsBrowsingProps) {
    // The props for the header are taken out, so that the rest can go on to `ProductsBrowser` as
    // it is. `_` only drops `onSortParamChange`, which `sort` reads from `this.props`.
    const {
      itemStyle: styleInAddress,
      onStyleChange,
      onSortParamChange: _,
      ...browserProps
    } = props
    // Text such as "grid" becomes "tile", so the pressed button and the products below agree on
    // the style.
    const itemStyle = styleInAddress === 'list' ? 'list' : 'tile'
    // For "price asc" the button reads "Price: Low to High". An order like "year desc" has no
    // entry, so the button reads "Trending", while `queryParams` still carries the unknown order
    // to `ProductsBrowser`.
    const currentOrder =
      SORT_ORDERS.find(({ order }) => order === browserProps.queryParams.order) ?? SORT_ORDERS[0]
    return (
      <div class="store-products-browsing">
        <div class="browser-header">
          <div class="dropdown">
            Sort By{' '}
            <button
              type="button"
              class="dropbtn"
              aria-label={`Sort By ${currentOrder.name}`}
              aria-expanded={this.isSortListOpen}
              onClick={() => {
                // The button shares the list's parent, so `DropDownList` ignores taps on it. If
                // the list closed itself first, this toggle would open it again.
                this.isSortListOpen = !this.isSortListOpen
              }}
            >
              {currentOrder.name}
              <i class="fa fa-chevron-down fa-small" />
            </button>
            {this.isSortListOpen && (
              <DropDownList
                id="viewSortOptions"
                class="dropdown-content show"
                onClose={() => {
                  // Called after the Escape key or a tap elsewhere. The list doesn't remove
                  // itself: it goes because this flag stops it from being drawn.
                  this.isSortListOpen = false
                }}
              >
                {SORT_ORDERS.map(({ name, order }) => (
                  <button
                    key={name}
                    type="button"
                    aria-current={order === currentOrder.order}
                    onClick={() => this.sort(order)}
                  >
                    {name}
                  </button>
                ))}
              </DropDownList>
            )}
          </div>
          <div class="item-styles">
            {ITEM_STYLES.map(({ style, icon, label }, index) => (
              <Fragment key={style}>
                {index > 0 && (
                  <span class="pm-primary-color" aria-hidden="true">
                    |
                  </span>
                )}
                <button
                  type="button"
                  class="pm-icon-button"
                  aria-label={label}
                  aria-pressed={style === itemStyle}
                  onClick={() => onStyleChange(style)}
                >
                  <i class={`fa ${icon}`} />
                </button>
              </Fragment>
            ))}
          </div>
        </div>
        <ProductsBrowser
          {...browserProps}
          itemStyle={itemStyle}
          paging="buttons"
          showNoMoreProducts
          bannersAmount={6}
        />
      </div>
    )
  }
}
