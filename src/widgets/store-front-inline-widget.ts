import { addStyle, appendHead, buildURL } from '../bridge/page/document-head'
import { errorLog } from '../bridge/page/log'
import { bringTitleFace } from '../bridge/page/title-face'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { fetchResources } from '../bridge/resource-storage'
import { BaseWidget, WHOLE_WIDTH } from './base-widget'
import { loadFailureNotice } from './load-failure-notice'
import type { StoreFrontParams } from './store-front-widget'
import { UntrustedRoutes } from './untrusted-routes'

/** What the store front leaves to the merchant's page. All else it has done itself. */
const LEFT_TO_PAGE = ['goToState', 'changeMerchant']

/** A page has one such shop, in the place that was given last: all that has run for others goes on there. */
let last: StoreFrontInlineWidget | undefined
let coming: Promise<unknown> | undefined

/** A store's catalogue as a part of the merchant's page, without a frame. */
export class StoreFrontInlineWidget extends BaseWidget<'StoreFront'> {
  readonly openProduct = this.askingOnceStarted('openProduct')
  readonly propertyClick = this.askingOnceStarted('propertyClick')
  readonly performAction = this.askingOnceStarted('performAction')
  readonly checkNotifications = this.asking('checkNotifications')
  /** The store front follows the shopper by itself: nobody answers. */
  readonly customerChanged = this.asking('customerChanged')
  merchant_id?: string

  constructor(
    element: string | Element,
    { merchant_id, ...settings }: StoreFrontParams = {},
    onReady?: (widget: StoreFrontInlineWidget) => void,
  ) {
    super({
      name: 'StoreFront',
      element,
      widget_url_hash: merchant_id && `#/widget/${merchant_id}/containers`,
      initialization_params: { ...settings, disable_location_hash_sync: true },
      on_ready: onReady,
      inline_widget: true,
      same_window: true,
    })
    this.merchant_id = merchant_id
    if (merchant_id) {
      pellmoraWidget.__currentMerchantId = merchant_id
      stayAtOwnStore()
      // Before the shop hears of it.
      window.addEventListener('popstate', stayAtOwnStore)
    }
    this.registerMessages(['openEvent', 'innerHeightChanged', 'checkAvailabilityInOtherLocations'])
    // A shelf of the same page may have answered for the elements of both.
    const takeOver = () => {
      pellmoraWidget.__currentWidgetName = this.widgetName
    }
    this.element?.addEventListener('click', takeOver, true)
    if (last?.element?.isConnected && last.element !== this.element)
      errorLog('A page has one store front without a frame. StoreFrontWidget places more of them.')
    last = this
    void this.load()
  }

  /** In this window both hear every action. */
  protected override _performAction(action: string, params?: unknown) {
    if (LEFT_TO_PAGE.includes(action)) super._performAction(action, params)
  }

  /**
   * Pages of ours are always fresh, and this piece of one names what belongs to it: a browser that
   * keeps older files of ours never mixes them in.
   */
  private async load() {
    const [markup] = await fetchResources(['store_front_inline/'])
    const { element } = this
    if (!element) return errorLog('There is no element for the store front.')
    if (!markup) return element.replaceChildren(loadFailureNotice(() => void this.load()))
    element.innerHTML = markup
    const page = element.querySelector<HTMLElement>('#pellmora-store-front')!
    const { scripts = '', sheets = '' } = page.dataset
    // Its longest line must not decide how wide the merchant's page is.
    page.style.cssText = 'width: 0; min-width: 100%'
    const width = document.createElement('canvas')
    width.style.cssText = `display: block; height: 0; ${WHOLE_WIDTH}`
    element.prepend(width)
    bringTitleFace()
    // A merchant's router may build its page anew, also before all of it has come.
    coming ??= Promise.all([...sheets.split(' ').map(dress), ...scripts.split(' ').map(runInOrder)])
    try {
      await coming
    } catch {
      // Those that have run must not run a second time.
      return element.replaceChildren(loadFailureNotice(() => location.reload()))
    }
    if (last === this) pellmoraWidget.pageLoaded?.(page)
    else page.remove()
  }
}

/** The page's hash is the shop's own route, and may come from a link to another store's page. */
function stayAtOwnStore() {
  const routes = new UntrustedRoutes()
  routes.noteSent(`#/widget/${pellmoraWidget.__currentMerchantId}`)
  const route = routes.atOwnStore(location.hash)
  if (route !== location.hash) history.replaceState(history.state, '', route)
}

/** Where a site's own policy keeps our sheets away, the shop is plain. */
function dress(name: string) {
  return new Promise<void>(done => addStyle(buildURL(name), done, done))
}

/** Fetched side by side, run one after the other. */
function runInOrder(name: string) {
  const script = document.createElement('script')
  script.async = false
  script.src = buildURL(name)
  return new Promise<void>((done, fail) => {
    script.onerror = fail
    appendHead(script, done)
  })
}
