import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { toKebabCase } from '../../tools/to-kebab-case'
import { CartButton } from '../../widgets/cart-button'
import { MenuButton } from '../../widgets/menu-button'
import type { Panel } from '../../widgets/panel'
import { getPagePath } from '../links/page-paths'
import { canShowPanel } from '../panels/slots'
import { togglePanel } from '../panels/toggle-panel'
import type { SideButton } from './provider-config'

const MENU_CLASS = 'pellmora-menu-buttons-container'
let menu: Element | undefined

/**
 * The buttons and panels of the page, by their names in `pellmoraWidget`. Don't keep copies of them:
 * merchants' code may replace a button or a panel.
 */
const buttonsAndPanels = pellmoraWidget as unknown as {
  cartButton?: CartButton
  [button: `${string}Button`]: MenuButton | undefined
  [panel: `${string}Container`]: Pick<Panel, 'opened' | 'toggle'> | undefined
}

/** Returns the page's side menu. Creates the menu if the page has none. */
export function ensureMenu(widgetName: string): Element {
  // The merchant's page may have removed the menu: then it is added again.
  menu = document.querySelector(`.${MENU_CLASS}`) ?? menu ?? document.createElement('div')
  if (!menu.isConnected) {
    menu.id = `pellmora-${toKebabCase(widgetName)}-menu-buttons`
    menu.className = MENU_CLASS
    restoreWhenReplaced(menu)
    document.body.append(menu)
  }
  return menu
}

/** Buttons without a panel or a page to open aren't shown. */
export function hasPanelOrPage(name: string, buttonsWithPage: readonly string[]) {
  return (
    canShowPanel(name) ||
    buttonsAndPanels[`${name}Container`] ||
    pageBehindButton(name, buttonsWithPage)
  )
}

/**
 * The page to which a button leads, if we host the site. Other sites have a panel instead. `buttonsWithPage`
 * has names like "eventsButton".
 */
function pageBehindButton(name: string, buttonsWithPage: readonly string[]) {
  return buttonsWithPage.includes(`${name}Button`) ? getPagePath(name) : undefined
}

export function placeCartButton(menu: Element, isShown: boolean) {
  buttonsAndPanels.cartButton ??= new CartButton(menu)
  buttonsAndPanels.cartButton.onClick(() => togglePanel('cart'))
  if (isShown) return
  buttonsAndPanels.cartButton.hide()
  // Otherwise the next change of the cart would show the hidden button again.
  buttonsAndPanels.cartButton.listenToCartChanges(false)
}

export function placeButton(
  menu: Element,
  { name, position }: SideButton,
  buttonsWithPage: readonly string[],
) {
  const key = `${name}Button` as const
  const id = `pellmora-${toKebabCase(key)}`
  buttonsAndPanels[key] ??= new MenuButton(menu, {
    button_key: key,
    button_id: id,
    icon_id: `${id}-icon`,
    position,
  })
  const page = pageBehindButton(name, buttonsWithPage)
  buttonsAndPanels[key].onClick(() => {
    if (page) location.assign(page)
    else if (canShowPanel(name)) void togglePanel(name)
    else buttonsAndPanels[`${name}Container`]?.toggle()
  })
}
