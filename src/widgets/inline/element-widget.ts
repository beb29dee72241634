import type { ColorSchemeMap } from '../../bridge/colors/default-colors'
import { lateColorScheme as color_scheme } from '../../bridge/colors/late-color-scheme'
import type { InitializationParams } from '../../bridge/initialization-params'
import { addScript } from '../../bridge/page/document-head'
import { errorLog } from '../../bridge/page/log'
import { replaceCopiesOf } from '../../bridge/page/replace-copies-of'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { WidgetName } from '../../bridge/widget-calls'
import { BaseWidget } from '../base-widget'
import { loadFailureNotice } from '../load-failure-notice'

const ELEMENTS = 'scripts/widget_elements'

/** Who answers for the elements of the page: the one that was tapped on last, or made last. */
let host: unknown
/** Whom the others leave taps to that they know nothing of: they may be another widget's. */
let guide: ElementWidget<never> | undefined

/**
 * One of our custom elements as a part of the merchant's page, without a frame. What elements want of
 * their page, they ask their widget for.
 */
export class ElementWidget<Name extends WidgetName> extends BaseWidget<Name> {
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
      // Without a page of its own it has no place there to keep in the address.
      initialization_params: { ...params, disable_location_hash_sync: true },
      inline_widget: true,
      same_window: true,
    })
    color_scheme.update(BaseWidget.getColorScheme())
    bringElements(this.element)
    setTimeout(() => onReady?.())
  }

  /** Whatever is a part of the page is in its colours, also when others of its parts set them later. */
  override async setColorScheme(colors: ColorSchemeMap) {
    color_scheme.update(colors)
  }

  /** Has the page's elements ask this widget, until another is tapped on. A guide knows where taps lead. */
  protected answerElements(isGuide = false) {
    const takeOver = () => {
      pellmoraWidget.__currentWidgetName = this.widgetName
      host = this
    }
    takeOver()
    const hear = ({ target }: Event) => this.customElement?.contains(target as Node) && takeOver()
    addEventListener('click', hear, true)
    if (isGuide) guide = this as unknown as ElementWidget<never>
  }

  protected place(name: string, inputs: object) {
    const { element } = this
    if (!element) errorLog(`There is no element for the widget ${this.widgetName}.`)
    const placed = document.createElement(`pm-elements.${name}`)
    replaceCopiesOf(placed)
    element?.append(Object.assign(placed, inputs))
    return placed
  }

  /** Two of a kind hear the same taps. */
  protected override _performAction(action: string, params?: unknown) {
    if (host === this) this.perform(action, Object(params))
  }

  protected perform(action: string, params: Record<string, unknown>) {
    if (action === 'showMessage') alert(params.message)
    else if (guide) guide.perform(action, params)
    else super._performAction(action, params)
  }
}

/** What an element tells of itself, whatever else happens on the page. */
export function listenToElement<Detail>(
  to: Element,
  event: string,
  listener: (detail: Detail) => void,
) {
  to.addEventListener(event, heard => listener((heard as CustomEvent<Detail>).detail))
}

/** The page may have brought them itself. */
function bringElements(place: Element | null) {
  const isComing = [...document.scripts].some(({ src }) => src.includes(ELEMENTS))
  const askAgain = () => place?.append(loadFailureNotice(() => bringElements(place)))
  if (!isComing) addScript(`${ELEMENTS}.js`, undefined, askAgain)
}
