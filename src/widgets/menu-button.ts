import { BuyButton } from './buy-button'

/** For each button its tooltip, and its icon as an SVG path of 24 by 24. */
const TOOLTIPS_AND_ICONS: Readonly<Record<string, readonly [tooltip: string, drawing: string]>> = {
  cartButton: ['Cart', 'M5 8h14l1 13H4zM8.5 10.5V7a3.5 3.5 0 0 1 7 0v3.5'],
  customerProfileButton: ['Profile', 'M4 21a8 8 0 0 1 16 0M12 11a4 4 0 1 0 0-8 4 4 0 0 0 0 8'],
  orderHistoryButton: ['Order History', 'M4 4v5h5M4.5 9A8.2 8.2 0 1 1 3.8 13M12 7.5V12l3 2'],
  eventsButton: ['Events', 'M4 5.5h16V20H4zM4 10h16M8.5 3v4M15.5 3v4'],
  wineClubButton: ['Our Clubs', 'M7 3h10l.5 5a5.5 5.5 0 0 1-11 0zM12 13.5V21M8 21h8'],
  notificationsButton: [
    'Notifications',
    'M6 10a6 6 0 0 1 12 0c0 6 2.5 7 2.5 7h-17S6 16 6 10M10 20.5a2.3 2.3 0 0 0 4 0',
  ],
  giftCardsButton: [
    'Gift Cards',
    'M4 12h16v8.5H4zM3 8h18v4H3zM12 8v12.5M12 8C9 8 6.5 6.7 6.5 5A2 2 0 0 1 8.5 3C10.5 3 12 5 12 8c0-3 1.5-5 3.5-5a2 2 0 0 1 2 2c0 1.7-2.5 3-5.5 3',
  ],
}

interface MenuButtonParams {
  /** Names the button's tooltip and icon in `TOOLTIPS_AND_ICONS`. */
  button_key: string
  icon_id: string
  button_id: string
  /** Where the button is in the menu, from 0. */
  position?: number
  text?: string
}

/** A button that opens one of the shop's panels. Unlike other floating buttons, it can't be dragged. */
export class MenuButton extends BuyButton {
  readonly tooltip?: HTMLSpanElement
  readonly icon = document.createElement('div')

  constructor(element: Element, params: MenuButtonParams) {
    super(element)
    const { button, icon } = this
    const [tooltip, iconPath] = TOOLTIPS_AND_ICONS[params.button_key] ?? []
    if (tooltip) {
      this.tooltip = document.createElement('span')
      this.tooltip.className = 'pm-tooltiptext'
      this.tooltip.textContent = tooltip
      button.classList.add('pm-tooltip')
      button.append(this.tooltip)
    }
    icon.id = params.icon_id
    if (iconPath) icon.append(createSvgIcon(iconPath))
    button.append(icon)
    button.id = params.button_id
    button.style.order = String(params.position ?? '')
    this.setText(params.text ?? '')
  }

  override setText(text: string) {
    super.setText(text)
    this.animate()
  }

  /** Does nothing, so that the button can't be dragged. */
  override move() {}
}

/** Draws an icon as an `<svg>` element, because a separate image for each icon would take longer to load. */
export function createSvgIcon(iconPath: string) {
  const [picture, line] = ['svg', 'path'].map(name => document.createElementNS(SVG_NAMESPACE, name))
  picture!.setAttribute('viewBox', '0 0 24 24')
  line!.setAttribute('d', iconPath)
  picture!.append(line!)
  return picture!
}

const SVG_NAMESPACE = 'http://www.w3.org/2000/svg'
