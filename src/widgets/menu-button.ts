import { BuyButton } from './buy-button'

const TOOLTIPS: Readonly<Record<string, string>> = {
  cartButton: 'Cart',
  customerProfileButton: 'Profile',
  orderHistoryButton: 'Order History',
  eventsButton: 'Events',
  wineClubButton: 'Our Clubs',
  notificationsButton: 'Notifications',
  giftCardsButton: 'Gift Cards',
}

export interface MenuButtonParams {
  button_key: string
  icon_id: string
  button_id: string
  /** Its place among its neighbours. */
  position?: number
  text?: string
}

/** Opens one of the shop's side panels. It stays where it is. */
export class MenuButton extends BuyButton {
  readonly tooltip?: HTMLSpanElement
  readonly icon = document.createElement('div')

  constructor(element: Element, params: MenuButtonParams) {
    super(element)
    const { button, icon } = this
    const tooltip = TOOLTIPS[params.button_key]
    if (tooltip) {
      this.tooltip = document.createElement('span')
      this.tooltip.className = 'pm-tooltiptext'
      this.tooltip.textContent = tooltip
      button.classList.add('pm-tooltip')
      button.append(this.tooltip)
    }
    icon.id = params.icon_id
    button.append(icon)
    button.id = params.button_id
    button.style.order = String(params.position ?? '')
    this.setText(params.text ?? '')
  }

  override setText(text: string) {
    super.setText(text)
    this.animate()
  }

  override move() {}
}
