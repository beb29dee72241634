import type { ColorSchemeMap } from '../../bridge/colors/default-colors'
import { lazyColorScheme as color_scheme } from '../../bridge/colors/lazy-color-scheme'
import type { InitializationParams } from '../../bridge/initialization-params'
import { addScript } from '../../bridge/page/document-head'
import { errorLog } from '../../bridge/page/log'
import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { WidgetName } from '../../bridge/widget-calls'
import { BaseWidget } from '../base-widget'
import { createFailureNotice } from '../load-failure-notice'

const ELEMENTS_SCRIPT = 'scripts/widget_elements'

/**
 * The widget that was created or tapped last. It performs the actions for which custom elements ask, like
 * opening a product: an element doesn't say to which widget it belongs.
 */
let activeWidget: unknown
/** Performs the actions that `activeWidget` doesn't know. */
let fallbackWidget: CustomElementWidget<never> | undefined

/**
 * Places one of our custom elements in the merchant's page, without a frame, and performs the actions that
 * the element asks for.
 */
export class CustomElementWidget<Name extends WidgetName> extends BaseWidget<Name> {
  customElement?: HTMLElement

  constructor(
    name: Name,
    element: string | Element,
    params: InitializationParams<Name>,
    onReady?: () => void,
  ) {
    super({
      name,
      element,
      // A custom element has no route that could be kept in the page's URL.
      initialization_params: { ...params, disable_location_hash_sync: true },
      inline_widget: true,
    })
    color_scheme.update(BaseWidget.getColorScheme())
    loadElementsScript(this.element)
    setTimeout(() => onReady?.())
  }

  /** Sets the colours of all our elements in this window: without a frame, a widget can't have its own. */
  override async setColorScheme(colors: ColorSchemeMap) {
    color_scheme.update(colors)
  }

  /**
   * Makes this widget perform the actions of custom elements, until another widget is created or tapped. With
   * `isFallback`, it also performs the actions that other widgets don't know.
   */
  protected handleElementActions(isFallback = false) {
    const receiveElementActions = () => {
      pellmoraWidget.__currentWidgetName = this.widgetName
      activeWidget = this
    }
    receiveElementActions()
    const onClick = ({ target }: Event) =>
      this.customElement?.contains(target as Node) && receiveElementActions()
    addEventListener('click', onClick, true)
    if (isFallback) fallbackWidget = this as unknown as CustomElementWidget<never>
  }

  protected addElement(name: string, inputs: object) {
    const { element } = this
    if (!element) errorLog(`There is no element for the widget ${this.widgetName}.`)
    const customElement = document.createElement(`pm-elements.${name}`)
    restoreWhenReplaced(customElement)
    element?.append(Object.assign(customElement, inputs))
    return customElement
  }

  /** Every widget in this window receives the action, but only `activeWidget` performs it. */
  protected override _performAction(action: string, params?: unknown) {
    if (activeWidget === this) this.runElementAction(action, Object(params))
  }

  protected runElementAction(action: string, params: Record<string, unknown>) {
    if (action === 'showMessage') alert(params.message)
    else if (fallbackWidget) fallbackWidget.runElementAction(action, params)
    else super._performAction(action, params)
  }
}

/** Listens to an event of a custom element. The listener gets the event's `detail`. */
export function listenToElement<Detail>(
  to: Element,
  event: string,
  listener: (detail: Detail) => void,
) {
  to.addEventListener(event, message => listener((message as CustomEvent<Detail>).detail))
}

function loadElementsScript(noticeParent: Element | null) {
  const isLoading = [...document.scripts].some(({ src }) => src.includes(ELEMENTS_SCRIPT))
  const onFail = () =>
    noticeParent?.append(createFailureNotice(() => loadElementsScript(noticeParent)))
  if (!isLoading) addScript(`${ELEMENTS_SCRIPT}.js`, undefined, onFail)
}
