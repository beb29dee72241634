import { color_scheme } from '../bridge/colors/color-scheme'
import { CartStore, cartStore } from '../models/cart-store'
import { mount } from '../view/refresh'
import { actions } from './actions'
import type { BaseWidgetController } from './base-widget-controller'
import { WidgetActionsService } from './widget-actions-service'

/** A page's controller, by the id of the document's body. */
export type Pages<BodyId extends string = string> = Record<BodyId, new () => BaseWidgetController>

/** Starts the page that this document is. Its shared services speak in its widget's name. */
export function startPage(pages: Pages) {
  const Page = pages[document.body.id]
  if (!Page) return
  const page = new Page()
  const { widgetName } = page
  // Made at once: custom elements learn from it to whom they send their actions.
  const widgetActions = new WidgetActionsService(widgetName)
  actions.provide(() => widgetActions)
  cartStore.provide(() => new CartStore(widgetName))

  const root = document.body.appendChild(document.createElement('main'))
  // Until the merchant's page sends the store's colours, and for good where it has none.
  color_scheme.update()
  page.start()
  mount(() => page.view(), root)
  page.states?.start()
}
