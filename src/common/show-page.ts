import { COLOR_SHEET_ID, color_scheme } from '../bridge/colors/color-scheme'
import { FrameHistory } from '../bridge/page/frame-history'
import { isOurOutermostWindow } from '../bridge/page/main-window'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { WidgetName } from '../bridge/widget-calls'
import { CartStore, cartStore } from '../models/cart-store'
import { createInlineWidgetHistory } from '../view/inline-widget-history'
import { mount } from '../view/redraw'
import { createFrameHistory } from '../view/route-history'
import { actionsService } from './actions-service'
import type { BaseWidgetController } from './base-widget-controller'
import { hideUntilColored } from './hide-until-colored'
import { initializationParams } from './initialization-params'
import { WidgetActionsService } from './widget-actions-service'

/**
 * The widgets that one script can show. The key is the id of the element in which they are shown: the body of
 * our own document, or an element of the merchant's page.
 */
export type ControllersByElementId<Id extends string = string> = Record<Id, WidgetControllers>

/** The controllers of the widgets that can be shown in one element. Usually there is only one. */
type WidgetControllers = { [Name in WidgetName]?: ControllerClass<Name> }

interface ControllerClass<Name extends WidgetName> {
  new (widgetName: Name): BaseWidgetController<Name>
  /** If an element can show several widgets, the URL's hash begins with the prefix of the one to show. */
  routePrefix?: string
}

/**
 * The widgets that this window shows, by the ids of the elements in which they are shown. `children` are the
 * nodes that were added to the element.
 */
const shownWidgets = new Map<string, { controller: BaseWidgetController; children: Element[] }>()

/**
 * Shows a widget in an element: the body of the widget's own frame, or an element of the merchant's page.
 * Nothing outside that element is changed.
 */
export function showPage(pages: ControllersByElementId, element: HTMLElement) {
  const shownWidget = shownWidgets.get(element.id)
  if (shownWidget) {
    // The merchant's site has replaced the element, for example after a click on a link. The widget moves to
    // the new element, and reads the new URL.
    element.append(...shownWidget.children)
    shownWidget.controller.notifyReady()
    shownWidget.controller.router?.start()
    return
  }

  const widgets = Object.entries(pages[element.id] ?? {}) as [
    WidgetName,
    ControllerClass<WidgetName>,
  ][]
  const route = location.hash.slice(1)
  const [widgetName, WidgetController] =
    widgets.find(([, { routePrefix }]) => routePrefix && route.startsWith(routePrefix)) ??
    widgets[0] ??
    []
  if (!widgetName || !WidgetController) return

  // The constructor tells custom elements on this page to which widget they send actions, like opening a
  // product. They may send one before the widget uses this service, so the service is created now.
  const widgetActions = new WidgetActionsService(widgetName)
  actionsService.provide(() => widgetActions)
  cartStore.provide(() => new CartStore(widgetName))
  const controller = new WidgetController(widgetName)

  const isOwnDocument = element === document.body
  const root = element.appendChild(document.createElement(isOwnDocument ? 'main' : 'div'))
  const footer = element.appendChild(document.createElement('footer'))
  footer.hidden = true
  // The store's colours are written into this style element. If it were missing, `color_scheme` would add one
  // to the first footer of the document, which can be the merchant's.
  if (!document.getElementById(COLOR_SHEET_ID))
    footer.appendChild(document.createElement('style')).id = COLOR_SHEET_ID
  shownWidgets.set(element.id, { controller, children: [root, footer] })
  if (isOurOutermostWindow()) color_scheme.update()
  else {
    hideUntilColored(root)
    pellmoraWidget.pageHistory = new FrameHistory()
  }
  controller.start()
  mount(() => controller.view(), root)
  const { router } = controller
  if (!isOwnDocument)
    router?.start(createInlineWidgetHistory(root, router.queryParamNames, '/widget'))
  else if (isOurOutermostWindow()) router?.start()
  else
    router?.start(
      createFrameHistory(() => !initializationParams().getParam('disable_location_hash_sync')),
    )
}
