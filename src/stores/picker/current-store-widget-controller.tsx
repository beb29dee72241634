import { BaseWidgetController } from '../../common/base-widget-controller'
import { PageLayout } from '../../common/page-layout'
import { inBackground } from '../../tools/in-background'
import { Router } from '../../view/router'
import { StoreLoader } from '../store-loader'
import { CurrentStore } from './current-store'

interface CurrentStoreScreens {
  widget: object
  'widget.current': { merchant_id: string }
}

/** The merchant's page sends this word instead of a store's id until the shopper has chosen a store. */
const NO_STORE = 'missing'

/** The widget that shows from which store the shopper buys, on sites with several stores. */
export class MultiStorePickerCurrentStoreWidgetController extends BaseWidgetController<'MultiStorePickerCurrentStore'> {
  static readonly routePrefix = '/widget/current/'

  override readonly router = new Router<CurrentStoreScreens>({
    widget: { url: '/widget' },
    'widget.current': {
      url: '/current/:merchant_id',
      view: ({ merchant_id }) =>
        merchant_id === NO_STORE ? (
          <CurrentStore onChangeStore={this.changeStore} />
        ) : (
          <StoreLoader key={merchant_id} merchantId={merchant_id}>
            {merchant => <CurrentStore merchant={merchant} onChangeStore={this.changeStore} />}
          </StoreLoader>
        ),
    },
  })

  override start() {
    super.start()
    this.notifyReady()
  }

  private readonly changeStore = () => inBackground(this.makeCall('changeStore'))

  close() {
    inBackground(this.makeCall('closeUs'))
  }

  override view() {
    return <PageLayout controller={this}>{super.view()}</PageLayout>
  }
}
