import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import type { CustomerData } from '../bridge/remote-functions'
import type { Operation } from '../bridge/widget-endpoint'
import type { MerchantRecord } from '../client/records/merchant'
import { storeIdOf, storeIds } from '../models/store-ids'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'
import { STORE_PAGES, type StorePage } from './store-pages'

type StoreWidgetName = keyof typeof STORE_PAGES

/** `STORE_PAGES`, with a type that ties each page to its widget's name. */
const typedPages: { [Of in StoreWidgetName]: StorePage<Of> } = STORE_PAGES

type Params<Of extends StoreWidgetName> = InitializationParams<Of> & {
  merchant_id?: string
  /** The first screen, if it isn't the usual one: "/event/12". */
  start?: string
}

/**
 * A callback whose parameter may be a subclass, like `EventsWidget`. TypeScript allows this for the type of a
 * method, but not for the type of a function.
 */
type OnReady<Of extends StoreWidgetName> = { ready(widget: BaseWidget<Of>): void }['ready']

/** Creates the widget class for one of the `STORE_PAGES`. Subclasses add what only their widget can do. */
export function storeWidgetClass<Of extends StoreWidgetName>(name: Of) {
  const storePage = typedPages[name]
  const { pagePath, screenPath = '', hidesRoute } = storePage
  const routeOf = (merchantId: string, path = screenPath) =>
    `#/widget/${encodeURIComponent(merchantId)}${path}`

  return class StoreWidget extends BaseWidget<Of> {
    private readonly callsToRepeat = new Map<Operation<Of>, () => Promise<unknown>>()

    constructor(
      element: string | Element,
      { merchant_id, start, ...settings }: Params<Of> = {} as Params<Of>,
      onReady?: OnReady<Of>,
    ) {
      super({
        name,
        element,
        iframe_id: storePage.frameId ?? `pellmora-${pagePath.replaceAll('_', '-')}-iframe`,
        widget_base_url: buildURL(pagePath),
        widget_url_hash:
          merchant_id &&
          routeOf(merchant_id, start ?? screenPath + (storePage.readScreenQuery?.() ?? '')),
        initialization_params: {
          ...settings,
          ...(hidesRoute && { disable_location_hash_sync: true }),
        } as InitializationParams<Of>,
        site_stores: storeIds((settings as InitializationParams<'Events'>).associated_merchants),
        on_ready: onReady,
      })
      this.registerMessages(storePage.callbacks)
      this.asAnyWidget.registerCall('innerReady', () => {
        for (const repeat of this.callsToRepeat.values()) inBackground(repeat())
      })
    }

    /** Shows the first screen of another store. */
    setMerchant(merchant: MerchantRecord | string) {
      this.updateLocationHash(routeOf(storeIdOf(merchant)))
    }

    /** Has no effect: the page notices sign-ins itself. Deployers and merchants' code still call it. */
    customerChanged(customer: CustomerData | null) {
      return this.asAnyWidget.makeCall('customerChanged', customer)
    }

    /** Has no effect: the widget's page adapts to its own width. Merchants' code may still call this. */
    isMobile(mobile: boolean) {
      return this.asAnyWidget.makeCall('isMobile', mobile)
    }

    /**
     * Creates a method that calls a function of the widget's page. If a script moves the widget's frame, that
     * page loads again, and the method's last call is repeated.
     */
    protected reloadSafeMethod<Message extends Operation<Of>>(message: Message) {
      const callPage = this.methodFor(message)
      return (...args: Parameters<typeof callPage>) => {
        this.callsToRepeat.set(message, () => callPage(...args))
        return callPage(...args)
      }
    }
  }
}
