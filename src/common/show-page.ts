import { COLOR_SHEET_ID, color_scheme } from '../bridge/colors/color-scheme'
import { isOurTopWindow } from '../bridge/page/main-window'
import type { WidgetName } from '../bridge/widget-calls'
import { CartStore, cartStore } from '../models/cart-store'
import { mount } from '../view/refresh'
import { createHashHistory } from '../view/route-history'
import { createSharedHashHistory } from '../view/shared-hash-history'
import { actionsService } from './actions-service'
import type { BaseWidgetController } from './base-widget-controller'
import { hideUntilColored } from './hide-until-colored'
import { initializationParams } from './initialization-params'
import { WidgetActionsService } from './widget-actions-service'

/** The pages of a script, by the id of the page's body, or of its element in a merchant's page. */
export type Pages<Id extends string = string> = Record<Id, WidgetControllers>

/** The controllers of a page, by the widgets that show this page. Most pages belong to one widget. */
type WidgetControllers = { [Name in WidgetName]?: ControllerClass<Name> }

interface ControllerClass<Name extends WidgetName> {
  new (widgetName: Name): BaseWidgetController<Name>
  /** The beginning of this widget's routes, which selects it on a page of several widgets. */
  routePrefix?: string
}

/** The pages in this window, each with the children of its element. */
const shownPages = new Map<string, { page: BaseWidgetController; parts: Element[] }>()

/**
 * Shows a page in its element: the document's body or, without a frame, an element of the merchant's page.
 * Nothing outside that element is changed.
 */
export function showPage(pages: Pages, element: HTMLElement) {
  const known = shownPages.get(element.id)
  if (known) {
    // A merchant's router has built this element again: our page moves into it, and reads the new address.
    element.append(...known.parts)
    known.page.notifyReady()
    known.page.states?.start()
    return
  }

  const widgets = Object.entries(pages[element.id] ?? {}) as [
    WidgetName,
    ControllerClass<WidgetName>,
  ][]
  const route = location.hash.slice(1)
  const [widgetName, Controller] =
    widgets.find(([, { routePrefix }]) => routePrefix && route.startsWith(routePrefix)) ??
    widgets[0] ??
    []
  if (!widgetName || !Controller) return

  // Created here and not at first use, because it also sets where custom elements send their actions.
  const widgetActions = new WidgetActionsService(widgetName)
  actionsService.provide(() => widgetActions)
  cartStore.provide(() => new CartStore(widgetName))
  const page = new Controller(widgetName)

  const isOwnDocument = element === document.body
  const root = element.appendChild(document.createElement(isOwnDocument ? 'main' : 'div'))
  const footer = element.appendChild(document.createElement('footer'))
  footer.hidden = true
  // Without this element the store's colours would go into the merchant's own footer.
  if (!document.getElementById(COLOR_SHEET_ID))
    footer.appendChild(document.createElement('style')).id = COLOR_SHEET_ID
  shownPages.set(element.id, { page, parts: [root, footer] })
  if (isOurTopWindow()) color_scheme.update()
  else hideUntilColored(root)
  page.start()
  mount(() => page.view(), root)
  const { states } = page
  states?.start(
    isOwnDocument
      ? createHashHistory(addsHistoryEntries)
      : createSharedHashHistory(states.queryParamNames, '/widget'),
  )
}

/**
 * Whether this page adds an entry to the browser's history for each step. In a frame the merchant's page
 * does that, if it keeps the frame's route in its own address. With two entries the shopper would have to
 * go back twice.
 */
function addsHistoryEntries() {
  return isOurTopWindow() || Boolean(initializationParams().getParam('disable_location_hash_sync'))
}
