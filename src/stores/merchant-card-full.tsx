/*
 * Shows a store's basic card and, below it, a shipping note, phone and mail links, the opening
 * hours and whatever the parent passes as children. Whether there is a table of hours to open
 * follows from the merchant at each render, while its open or closed state lives in the component
 * and changes by a tap. Props other than `children` go on unchanged to the basic card, so the
 * parent handles selecting and expanding.
 */
import { Component, type ComponentChildren } from 'preact'
import { phoneFormat } from '../tools/phone-format'
import { MerchantCardBase, type MerchantCardBaseProps } from './merchant-card-base'
import { OpenNowLine } from './merchant-status'
import { getStoreHours } from './store-hours'
import { StoreHoursTable } from './store-hours-table'

interface MerchantCardFullProps extends MerchantCardBaseProps {
  /** The store's products. If there are any, the opening hours are hidden until the shopper taps. */
  children?: ComponentChildren
}

/**
 * A store's card with contacts, opening hours and products. For another store, the parent has to set another
 * `key`: the card remembers whether the shopper has opened the table of hours.
 */
export class MerchantCardFull extends Component<MerchantCardFullProps> {
  /**
   * Read once, when the card is created: children that arrive later don't close the table. An
   * empty array counts as children too, so the table would start closed.
   */
  private showsHours = !this.props.children

  /**
   * An arrow function, as the button calls it without `this`. It sets a plain field, and the
   * redraw comes from the click handler in `render()`.
   */
  private readonly toggleHours = () => {
    this.showsHours = !this.showsHours
  }

  render({ children, ...card }: MerchantCardFullProps) {
    const { merchant } = card
    const { phone_number, display_email, shipping } = merchant
    // Without hours the line isn't a button, because there would be no table to open.
    const hasHours = getStoreHours(merchant).hasStoreHours()
    return (
      <div class="merchant-card-full">
        <MerchantCardBase {...card} />
        <div class="merchant-card-more">
          {shipping && (
            <p class="pm-item">
              <i class="fa fa-truck" /> Available for shipping
            </p>
          )}
          {phone_number && (
            <a class="pm-item" href={`tel:${phoneFormat(phone_number)}`}>
              <i class="fa fa-phone" />
              <span translate={false}>{phoneFormat(phone_number)}</span>
            </a>
          )}
          {display_email && (
            <a class="pm-item" href={`mailto:${display_email}`}>
              <i class="fa fa-envelope" />
              <span translate={false}>{display_email}</span>
            </a>
          )}
          {hasHours ? (
            <button
              type="button"
              class="pm-item"
              aria-expanded={this.showsHours}
              onClick={this.toggleHours}
            >
              <i class="fa fa-clock" />
              <OpenNowLine merchant={merchant} />
              <i
                class={`fa fa-chevron-down pm-item-end fa-small ${this.showsHours ? 'is-open' : ''}`}
              />
            </button>
          ) : (
            <p class="pm-item">
              <i class="fa fa-clock" />
              <OpenNowLine merchant={merchant} />
            </p>
          )}
          {hasHours && this.showsHours && (
            <StoreHoursTable merchant={merchant} isMobile startOpen allowClick={false} />
          )}
          {children}
        </div>
      </div>
    )
  }
}
