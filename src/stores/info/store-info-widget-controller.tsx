import { BaseWidgetController } from '../../common/base-widget-controller'
import { WidgetFrame } from '../../common/widget-frame'
import { inBackground } from '../../tools/in-background'
import { Outlet } from '../../view/outlet'
import { refresh } from '../../view/refresh'
import { States } from '../../view/states'
import { LoadedStore } from '../loaded-store'
import { StoreInfo } from './store-info'

const WIDE = 800

/** A store's own page on a merchant's site. */
export class StoreInfoWidgetController extends BaseWidgetController<'StoreInfo'> {
  override readonly states = new States<{ widget: { merchant_id: string } }>({
    widget: { url: '/widget/:merchant_id', view: ({ merchant_id }) => this.store(merchant_id) },
  })

  /** The merchant's page may know better than the frame's width. */
  private isMobile?: boolean

  override start() {
    super.start()
    addEventListener('resize', refresh)
    this.registerCall('setDesktop', async isDesktop => {
      this.isMobile = !isDesktop
    })
    this.notifyReady()
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }

  private store(merchantId: string) {
    return (
      <LoadedStore key={merchantId} merchantId={merchantId}>
        {merchant => (
          <StoreInfo
            merchant={merchant}
            isMobile={this.isMobile ?? innerWidth < WIDE}
            onMapClick={address => inBackground(this.makeCall('mapClicked', address))}
            onPhoneClick={phone => inBackground(this.makeCall('phoneClicked', phone))}
            onEmailClick={email => inBackground(this.makeCall('emailClicked', email))}
          />
        )}
      </LoadedStore>
    )
  }

  override view() {
    return (
      <WidgetFrame page={this}>
        <Outlet states={this.states} />
      </WidgetFrame>
    )
  }
}
