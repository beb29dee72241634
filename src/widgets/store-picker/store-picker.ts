import { convertColorScheme } from '../../bridge/colors/color-keys'
import { type ColorSchemeMap, DEFAULT_COLORS } from '../../bridge/colors/default-colors'
import type { InitializationParams } from '../../bridge/initialization-params'
import { addStyle, buildURL } from '../../bridge/page/document-head'
import { loadTitleFont } from '../../bridge/page/load-title-font'
import { errorLog } from '../../bridge/page/log'
import { getCurrentURL } from '../../bridge/page/page-address'
import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import { stopScrolling } from '../../bridge/page/stop-scrolling'
import { call } from '../../bridge/remote-function'
import { fetchWebConfig } from '../../bridge/resource-storage'
import type { MerchantOffer, MerchantRecord } from '../../client/records/merchant'
import type { WebConfig } from '../../client/records/site-config'
import { inBackground } from '../../tools/in-background'
import { BaseWidget, findElement } from '../base-widget'
import { createFailureNotice } from '../load-failure-notice'
import { chosenStoreId, rememberStore } from './chosen-store'
import {
  decideStore,
  onlyActiveStores,
  pageUrlForStore,
  pageUrlWithStoreParam,
} from './decide-store'

export interface StorePickerParams extends InitializationParams {
  /** The id of the site's settings at the backend, which include the site's stores. */
  webId: string
  /** Called with the store that the page shows, even if the shopper has chosen it on an earlier page. */
  onStoreSelected?(merchant: MerchantRecord): void
  /** Whether the shopper has to choose their first store. The list then shows the logo and the tag line. */
  show_initial_selection?: boolean
  store_logo?: string
  store_tag_line?: string
}

type ListWidget = BaseWidget<'MultiStorePickerListStores'>

/** The page loads again only after this many ms, so that the shopper's offer type is stored first. */
const RELOAD_DELAY_MS = 150

/**
 * Lets the shopper choose one of a site's stores. All pages of the site are then for that store. After each
 * change the page loads again, and shows the same screen of the new store.
 */
export abstract class StorePicker {
  /** The site's configuration, with all its stores. */
  webConfig?: WebConfig
  listStoresWidget?: ListWidget
  /** The dialog that contains the list of stores. */
  readonly listBackdrop = document.createElement('dialog')
  protected readonly element: Element
  private allowScrolling = () => {}

  constructor(
    element: string | Element,
    readonly initialParams: StorePickerParams,
    private readonly onReady?: (widget: ListWidget) => void,
  ) {
    this.element = findElement(element)!
    initialParams.disable_location_hash_sync = true
    addStyle('styles/store_picker.css')
    loadTitleFont()
    void this.setUpPageForStore()
  }

  protected abstract showChosenStore(merchant: MerchantRecord): void

  /**
   * Finds the store for the page: the one that a link names or that the shopper has chosen before, or else one
   * that the backend proposes. Loads the page again if it isn't for this store yet.
   */
  private readonly setUpPageForStore = async () => {
    const site = await fetchWebConfig(this.initialParams.webId)
    const stores = onlyActiveStores(site?.merchant_configs?.map(({ merchant }) => merchant) ?? [])
    if (!site) return this.element.append(createFailureNotice(this.setUpPageForStore))
    this.webConfig = site
    const { store, isPageForStore } = decideStore(stores, chosenStoreId(), getCurrentURL())
    const storeConfig = site.merchant_configs?.find(({ merchant }) => merchant.id === store?.id)
    const colors = convertColorScheme(storeConfig?.colors ?? site.colors)
    BaseWidget.setColorScheme({ ...DEFAULT_COLORS, ...colors } as ColorSchemeMap)
    if (store && isPageForStore) return this.finishChoice(store)
    if (store) return this.setCurrentStore(store, stores)
    const ids = stores.map(({ id }) => id)
    const answer = await call('SDK_preferredMerchants', ids).catch(() => undefined)
    const [preferred] = answer?.data?.merchants ?? []
    if (preferred) return this.setCurrentStore(preferred.merchant, stores, preferred)
    errorLog("Can't get merchant list")
    this.showInitialSelection()
  }

  /** Closes the list, shows the chosen store in the page, and tells the merchant's code. */
  private finishChoice(merchant: MerchantRecord) {
    this.hideStores()
    this.showChosenStore(merchant)
    this.initialParams.onStoreSelected?.(merchant)
  }

  /**
   * Remembers the shopper's new store and loads the page again for it. If the page's URL has the id of one of
   * the `stores`, the new store's id replaces that id.
   */
  setCurrentStore(
    merchant: MerchantRecord,
    stores: readonly MerchantRecord[] = [],
    preferred?: MerchantOffer,
  ) {
    if (!chosenStoreId()) storePreferredOfferType(preferred)
    const address = pageUrlForStore(merchant.id, stores, getCurrentURL())
    const isStored = rememberStore(merchant.id)
    const next = isStored ? address : pageUrlWithStoreParam(merchant.id, address)
    // Without this line, a browser that can't store the choice would load the same page for ever.
    if (!isStored && next === getCurrentURL()) return this.finishChoice(merchant)
    setTimeout(() => {
      const isSamePage = next.split('#')[0] === getCurrentURL().split('#')[0]
      location.assign(next)
      if (isSamePage) location.reload()
    }, RELOAD_DELAY_MS)
  }

  /** Opens the list of stores for a new visitor, who has to choose one first. */
  showInitialSelection() {
    this.showList(true)
  }

  showStores() {
    this.showList(false)
  }

  hideStores() {
    this.listBackdrop.close?.()
    this.listBackdrop.removeAttribute('open')
    this.allowScrolling()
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
    this.allowScrolling = stopScrolling()
    this.listStoresWidget?.iframe?.frame?.focus()
  }

  protected placeList() {
    const { listBackdrop, initialParams } = this
    Object.assign(listBackdrop, {
      id: 'pellmora-multi-store-picker-list-stores-backdrop',
      className: 'pm-view',
      ariaLabel: 'Select Store',
    })
    // If a plug-in of the site has replaced the element by a copy, the list goes into the page's body.
    const parent = this.element.isConnected ? this.element : document.body
    parent.prepend(listBackdrop)
    restoreWhenReplaced(listBackdrop)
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
    // Without a chosen store, the page can't show a shop. So the list stays open until the shopper has chosen.
    const tryToClose = (event?: Event) =>
      chosenStoreId() ? this.hideStores() : event?.preventDefault()
    list.on('closeUs', () => tryToClose())
    listBackdrop.addEventListener('cancel', tryToClose)
    listBackdrop.addEventListener('click', ({ target }) => target === listBackdrop && tryToClose())
    this.listStoresWidget = list
  }

  prepareUrlHashForListStores(): string {
    const { webId, show_initial_selection, store_logo, store_tag_line } = this.initialParams
    const params = Object.entries({ show_initial_selection, store_logo, store_tag_line })
      .filter(([, value]) => value)
      .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    return `#/widget/list/${webId}${params.length ? `?${params.join('&')}` : ''}`
  }
}

/** Preselects shipping by parcel, if the proposed store's own delivery doesn't reach the new shopper. */
function storePreferredOfferType(offer?: MerchantOffer) {
  const { delivery, shipping } = offer?.offer_types ?? {}
  if (delivery || !shipping) return
  const action_params = { key: 'lastPurchaseOfferType', value: 'shipping' }
  inBackground(call('Storage_dispatchAction', { action_name: 'store', action_params }, true))
}
