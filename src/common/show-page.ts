import { COLOR_SHEET, color_scheme } from '../bridge/colors/color-scheme'
import { isOutermost } from '../bridge/page/main-window'
import type { WidgetName } from '../bridge/widget-calls'
import { CartStore, cartStore } from '../models/cart-store'
import { mount } from '../view/refresh'
import { hashAddress } from '../view/route-address'
import { sharedHash } from '../view/shared-hash'
import { actions } from './actions'
import type { BaseWidgetController } from './base-widget-controller'
import { initializationParams } from './initialization-params'
import { showOnceColored } from './show-once-colored'
import { WidgetActionsService } from './widget-actions-service'

/** What each page shows, by the id of its body or of its element in a merchant's page. */
export type Pages<Id extends string = string> = Record<Id, Widgets>

/** The controllers of a page by the widgets that it serves: most serve one. */
type Widgets = { [Name in WidgetName]?: Controller<Name> }

interface Controller<Name extends WidgetName> {
  new (widgetName: Name): BaseWidgetController<Name>
  /** How the routes begin at which a page of several widgets is this one. */
  routes?: string
}

/** The pages of this window, each with what stands in its element. */
const living = new Map<string, { page: BaseWidgetController; parts: Element[] }>()

/**
 * Shows a page in its element. That is the document's body or, where a merchant's page has ours
 * without a frame, a part of it: nothing else there is touched.
 */
export function showPage(pages: Pages, element: HTMLElement) {
  const known = living.get(element.id)
  if (known) {
    // A merchant's router has built its page anew: ours goes on there, at the new address.
    element.append(...known.parts)
    known.page.notifyReady()
    known.page.states?.start()
    return
  }

  const widgets = Object.entries(pages[element.id] ?? {}) as [WidgetName, Controller<WidgetName>][]
  const route = location.hash.slice(1)
  const [widgetName, Controller] =
    widgets.find(([, { routes }]) => routes && route.startsWith(routes)) ?? widgets[0] ?? []
  if (!widgetName || !Controller) return

  // Made at once: custom elements learn from it to whom they send their actions.
  const widgetActions = new WidgetActionsService(widgetName)
  actions.provide(() => widgetActions)
  cartStore.provide(() => new CartStore(widgetName))
  const page = new Controller(widgetName)

  const isWhole = element === document.body
  const root = element.appendChild(document.createElement(isWhole ? 'main' : 'div'))
  const footer = element.appendChild(document.createElement('footer'))
  footer.hidden = true
  // Otherwise it would go into the merchant's own footer.
  if (!document.getElementById(COLOR_SHEET))
    footer.appendChild(document.createElement('style')).id = COLOR_SHEET
  living.set(element.id, { page, parts: [root, footer] })
  if (isOutermost()) color_scheme.update()
  else showOnceColored(root)
  page.start()
  mount(() => page.view(), root)
  const { states } = page
  states?.start(isWhole ? hashAddress(addsEntries) : sharedHash(states.paramsInAddress, '/widget'))
}

/**
 * While a merchant's page keeps the routes of a page in its frame, it alone makes entries in the
 * browser's history: each step would have to be gone back twice.
 */
function addsEntries() {
  return isOutermost() || Boolean(initializationParams().getParam('disable_location_hash_sync'))
}
