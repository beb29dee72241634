import type { InitializationParams } from '../bridge/initialization-params'
import { buildURL } from '../bridge/page/document-head'
import type { RemoteCustomer } from '../bridge/remote-functions'
import type { Operation } from '../bridge/widget-end'
import type { MerchantRecord } from '../client/records/merchant'
import { storeIdOf, storeIds } from '../models/store-ids'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'
import { STORE_PAGES, type StorePage } from './store-pages'

type Name = keyof typeof STORE_PAGES

const pages: { [Of in Name]: StorePage<Of> } = STORE_PAGES

type Params<Of extends Name> = InitializationParams<Of> & {
  merchant_id?: string
  /** What it shows in place of its first screen: "/event/12". */
  start?: string
}

/** As a method it may ask for the very class that is made. */
type OnReady<Of extends Name> = { ready(widget: BaseWidget<Of>): void }['ready']

/** The class that places one of the `STORE_PAGES`. What only one of them can do, a class adds to it. */
export function storeWidget<Of extends Name>(name: Of) {
  const row = pages[name]
  const { page, screen = '', isUnaddressed } = row
  const routeOf = (merchantId: string, shown = screen) =>
    `#/widget/${encodeURIComponent(merchantId)}${shown}`

  return class StoreWidget extends BaseWidget<Of> {
    private readonly told = new Map<Operation<Of>, () => Promise<unknown>>()

    constructor(
      element: string | Element,
      { merchant_id, start, ...settings }: Params<Of> = {} as Params<Of>,
      onReady?: OnReady<Of>,
    ) {
      super({
        name,
        element,
        iframe_id: row.frameId ?? `pellmora-${page.replaceAll('_', '-')}-iframe`,
        widget_base_url: buildURL(page),
        widget_url_hash:
          merchant_id && routeOf(merchant_id, start ?? screen + (row.asked?.() ?? '')),
        initialization_params: {
          ...settings,
          ...(isUnaddressed && { disable_location_hash_sync: true }),
        } as InitializationParams<Of>,
        site_stores: storeIds((settings as InitializationParams<'Events'>).associated_merchants),
        on_ready: onReady,
      })
      this.registerMessages(row.messages)
      this.anyWidget.registerCall('innerReady', () => {
        for (const tell of this.told.values()) inBackground(tell())
      })
    }

    /** Shows the first screen of another store. */
    setMerchant(merchant: MerchantRecord | string) {
      this.updateLocationHash(routeOf(storeIdOf(merchant)))
    }

    /** Its page follows the shopper by itself: nobody answers. */
    customerChanged(customer: RemoteCustomer | null) {
      return this.anyWidget.makeCall('customerChanged', customer)
    }

    /** Its page follows its own width: nobody answers. */
    isMobile(mobile: boolean) {
      return this.anyWidget.makeCall('isMobile', mobile)
    }

    opened() {
      return this.anyWidget.makeCall('opened')
    }

    closed() {
      return this.anyWidget.makeCall('closed')
    }

    /** A call that its page hears again when it starts anew, because its frame was moved. */
    protected keepAsking<Message extends Operation<Of>>(message: Message) {
      const ask = this.asking(message)
      return (...given: Parameters<typeof ask>) => {
        this.told.set(message, () => ask(...given))
        return ask(...given)
      }
    }
  }
}
