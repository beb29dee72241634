import { replaceCopiesOf } from '../../bridge/page/replace-copies-of'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { toKebabCase } from '../../tools/to-kebab-case'
import { CartButton } from '../../widgets/cart-button'
import { MenuButton } from '../../widgets/menu-button'
import type { Panel } from '../../widgets/panel'
import { sitePage } from '../links/site-page'
import { hasPanel } from '../panels/slots'
import { togglePanel } from '../panels/toggle-panel'
import type { SideButton } from './provider-config'

const MENU = 'pellmora-menu-buttons-container'
let menu: Element | undefined

/**
 * What stands on the page, on the global: a panel may still be on its way, and a merchant's own code
 * may put another in its place, so none is kept here.
 */
const placed = pellmoraWidget as unknown as {
  cartButton?: CartButton
  [button: `${string}Button`]: MenuButton | undefined
  [panel: `${string}Container`]: Pick<Panel, 'opened' | 'toggle'> | undefined
}

/** The one menu at the side of the page. Who places it first names it. */
export function ensureMenu(widgetName: string): Element {
  // A merchant's router may have built the whole page anew, without the menu.
  menu = document.querySelector(`.${MENU}`) ?? menu ?? document.createElement('div')
  if (!menu.isConnected) {
    menu.id = `pellmora-${toKebabCase(widgetName)}-menu-buttons`
    menu.className = MENU
    replaceCopiesOf(menu)
    document.body.append(menu)
  }
  return menu
}

/** A button that leads nowhere would only disappoint. */
export function hasTarget(name: string, withPage: readonly string[]) {
  return hasPanel(name) || placed[`${name}Container`] || pageOf(name, withPage)
}

/** On sites that we host some buttons, those `withPage`, lead to a page of the site. */
function pageOf(name: string, withPage: readonly string[]) {
  return withPage.includes(`${name}Button`) ? sitePage(name) : undefined
}

export function placeCartButton(menu: Element, isShown: boolean) {
  placed.cartButton ??= new CartButton(menu)
  placed.cartButton.onClick(() => togglePanel('cart'))
  if (isShown) return
  placed.cartButton.hide()
  // It would come up with the next bottle.
  placed.cartButton.listenToCartChanges(false)
}

export function placeButton(
  menu: Element,
  { name, position }: SideButton,
  withPage: readonly string[],
) {
  const key = `${name}Button` as const
  const id = `pellmora-${toKebabCase(key)}`
  placed[key] ??= new MenuButton(menu, {
    button_key: key,
    button_id: id,
    icon_id: `${id}-icon`,
    position,
  })
  const page = pageOf(name, withPage)
  placed[key].onClick(() => {
    if (page) location.assign(page)
    else if (hasPanel(name)) void togglePanel(name)
    else placed[`${name}Container`]?.toggle()
  })
}
