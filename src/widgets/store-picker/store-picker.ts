import { convertColorScheme } from '../../bridge/colors/color-keys'
import { type ColorSchemeMap, DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import type { InitializationParams } from '../../bridge/initialization-params'
import { addStyle, buildURL } from '../../bridge/page/document-head'
import { errorLog } from '../../bridge/page/log'
import { getCurrentURL } from '../../bridge/page/page-address'
import { replaceCopiesOf } from '../../bridge/page/replace-copies-of'
import { stopScrolling } from '../../bridge/page/stop-scrolling'
import { bringTitleFace } from '../../bridge/page/title-face'
import { call } from '../../bridge/remote-function'
import { fetchWebConfig } from '../../bridge/resource-storage'
import type { MerchantOffer, MerchantRecord } from '../../client/records/merchant'
import type { WebConfig } from '../../client/records/site-config'
import { inBackground } from '../../tools/in-background'
import { BaseWidget, findElement } from '../base-widget'
import { loadFailureNotice } from '../load-failure-notice'
import { chosenStoreId, rememberStore } from './chosen-store'
import { activeStores, addressForStore, addressNamingStore, decideStore } from './decide-store'

export interface StorePickerParams extends InitializationParams {
  /** The site whose stores they are. */
  webId: string
  /** The page's own code learns from it for which store the page is. */
  onStoreSelected?(merchant: MerchantRecord): void
  show_initial_selection?: boolean
  store_logo?: string
  store_tag_line?: string
}

type ListWidget = BaseWidget<'MultiStorePickerListStores'>

/** Until what was just sent has been heard, in ms. */
const SENT = 150

/**
 * On a site with several stores the shopper chooses one, and all pages are for that one from then on: each
 * change loads the page anew, at the same place of the other store.
 */
export abstract class StorePicker {
  webConfig?: WebConfig
  listStoresWidget?: ListWidget
  /** Darkens the page behind the list. */
  readonly listBackdrop = document.createElement('dialog')
  protected readonly element: Element
  private letScroll = () => {}

  constructor(
    element: string | Element,
    readonly initialParams: StorePickerParams,
    private readonly onReady?: (widget: ListWidget) => void,
  ) {
    this.element = findElement(element)!
    initialParams.disable_location_hash_sync = true
    addStyle('styles/store_picker.css')
    bringTitleFace()
    void this.decide()
  }

  /** Tells in the page from which store she buys. */
  protected abstract showCurrent(merchant: MerchantRecord): void

  private readonly decide = async () => {
    const site = await fetchWebConfig(this.initialParams.webId)
    const stores = activeStores(site?.merchant_configs?.map(({ merchant }) => merchant) ?? [])
    if (!site) return this.element.append(loadFailureNotice(this.decide))
    this.webConfig = site
    const { store, isAlreadyShown } = decideStore(stores, chosenStoreId(), getCurrentURL())
    const own = site.merchant_configs?.find(({ merchant }) => merchant.id === store?.id)
    const colors = convertColorScheme(own?.colors ?? site.colors)
    BaseWidget.setColorScheme({ ...DEFAULT_COLORS, ...colors } as ColorSchemeMap)
    if (store && isAlreadyShown) return this.settle(store)
    if (store) return this.setCurrentStore(store, stores)
    const ids = stores.map(({ id }) => id)
    const answer = await call('SDK_preferredMerchants', ids).catch(() => undefined)
    const [preferred] = answer?.data?.merchants ?? []
    if (preferred) return this.setCurrentStore(preferred.merchant, stores, preferred)
    errorLog("Can't get merchant list")
    this.showInitialSelection()
  }

  private settle(merchant: MerchantRecord) {
    this.hideStores()
    this.showCurrent(merchant)
    this.initialParams.onStoreSelected?.(merchant)
  }

  /** `stores` are those whose places in the page's address become the chosen one's. */
  setCurrentStore(
    merchant: MerchantRecord,
    stores: readonly MerchantRecord[] = [],
    preferred?: MerchantOffer,
  ) {
    if (!chosenStoreId()) storePreferredOfferType(preferred)
    const address = addressForStore(merchant.id, stores, getCurrentURL())
    const isKept = rememberStore(merchant.id)
    const next = isKept ? address : addressNamingStore(merchant.id, address)
    // A browser that keeps nothing would choose, and load the page, for ever.
    if (!isKept && next === getCurrentURL()) return this.settle(merchant)
    setTimeout(() => {
      const isSamePage = next.split('#')[0] === getCurrentURL().split('#')[0]
      location.assign(next)
      if (isSamePage) location.reload()
    }, SENT)
  }

  /** For who comes for the first time. */
  showInitialSelection() {
    this.showList(true)
  }

  showStores() {
    this.showList(false)
  }

  hideStores() {
    this.listBackdrop.close?.()
    this.listBackdrop.removeAttribute('open')
    this.letScroll()
  }

  private showList(isFirst: boolean) {
    const { initialParams, listBackdrop } = this
    initialParams.show_initial_selection = isFirst
    if (this.listStoresWidget)
      this.listStoresWidget.updateLocationHash(this.prepareUrlHashForListStores())
    else this.placeList()
    if (listBackdrop.open) return
    if (listBackdrop.showModal) listBackdrop.showModal()
    else listBackdrop.setAttribute('open', '')
    this.letScroll = stopScrolling()
    this.listStoresWidget?.iframe?.frame?.focus()
  }

  protected placeList() {
    const { listBackdrop, initialParams } = this
    Object.assign(listBackdrop, {
      id: 'pellmora-multi-store-picker-list-stores-backdrop',
      className: 'pm-view',
      ariaLabel: 'Select Store',
    })
    // A plug-in that writes the page anew leaves a copy in the element's place.
    const home = this.element.isConnected ? this.element : document.body
    home.prepend(listBackdrop)
    replaceCopiesOf(listBackdrop)
    const list: ListWidget = new BaseWidget({
      name: 'MultiStorePickerListStores',
      element: listBackdrop,
      iframe_id: 'pellmora-multi-store-picker-list-stores-iframe',
      widget_base_url: buildURL('multi_store_picker'),
      widget_url_hash: this.prepareUrlHashForListStores(),
      initialization_params: initialParams,
      on_ready: this.onReady,
    })
    list.on('setCurrentStore', ({ merchant, merchants }) =>
      this.setCurrentStore(merchant, merchants),
    )
    // Without a store there is no shop: whoever has none yet has to choose.
    const leave = (event?: Event) => (chosenStoreId() ? this.hideStores() : event?.preventDefault())
    list.on('closeUs', () => leave())
    listBackdrop.addEventListener('cancel', leave)
    listBackdrop.addEventListener('click', ({ target }) => target === listBackdrop && leave())
    this.listStoresWidget = list
  }

  prepareUrlHashForListStores(): string {
    const { webId, show_initial_selection, store_logo, store_tag_line } = this.initialParams
    const given = Object.entries({ show_initial_selection, store_logo, store_tag_line })
      .filter(([, value]) => value)
      .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    return `#/widget/list/${webId}${given.length ? `?${given.join('&')}` : ''}`
  }
}

/** The cart begins with what the store can do for who comes for the first time. */
function storePreferredOfferType(offer?: MerchantOffer) {
  const { delivery, shipping } = offer?.offer_types ?? {}
  if (delivery || !shipping) return
  const action_params = { key: 'lastPurchaseOfferType', value: 'shipping' }
  inBackground(call('Storage_dispatchAction', { action_name: 'store', action_params }, true))
}
