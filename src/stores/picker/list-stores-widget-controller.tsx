import type { MerchantRecord } from '../../client/records/merchant'
import { BaseWidgetController } from '../../common/base-widget-controller'
import { closeOnEscape } from '../../common/close-on-escape'
import { WidgetHeader } from '../../pieces/widget-header'
import { inBackground } from '../../tools/in-background'
import { Router } from '../../view/router'
import { SiteStoreList } from './site-store-list'

interface StoreListScreens {
  widget: object
  'widget.list': {
    /** The site's id at the backend. */
    web_config_id: string
    /** "true" if the shopper chooses a store for the first time. */
    show_initial_selection?: string
    store_logo?: string
    store_tag_line?: string
  }
}

/** The page on which shoppers choose one of a site's stores. */
export class MultiStorePickerListStoresWidgetController extends BaseWidgetController<'MultiStorePickerListStores'> {
  override readonly router = new Router<StoreListScreens>({
    widget: { url: '/widget' },
    'widget.list': {
      url: '/list/:web_config_id?show_initial_selection&store_logo&store_tag_line',
      view: params => (
        <SiteStoreList
          webConfigId={params.web_config_id}
          showInitialSelection={isFirstChoice(params)}
          storeLogo={params.store_logo}
          storeTagLine={params.store_tag_line}
          onMerchantsLoaded={this.sendStores}
          onCurrentMerchantChanged={this.sendChosenStore}
        />
      ),
    },
  })

  override start() {
    super.start()
    closeOnEscape(this.close)
    this.notifyReady()
  }

  private readonly close = () => inBackground(this.makeCall('closeUs'))

  private readonly sendStores = (merchants: MerchantRecord[]) => {
    inBackground(this.makeCall('loadedStores', merchants))
  }

  private readonly sendChosenStore = (merchant: MerchantRecord, merchants: MerchantRecord[]) => {
    inBackground(this.makeCall('setCurrentStore', { merchant, merchants }))
  }

  override view() {
    const { params } = this.router.current ?? {}
    return (
      <div class="pm-screen">
        {/* The first time, the shopper has to choose a store, so the page has no button to close it. */}
        {params && !isFirstChoice(params) && (
          <WidgetHeader merchantName="Select Store" onClose={this.close} />
        )}
        <div class="pm-content">{super.view()}</div>
      </div>
    )
  }
}

function isFirstChoice({ show_initial_selection }: { show_initial_selection?: unknown }): boolean {
  return String(show_initial_selection).trim().toLowerCase() === 'true'
}
