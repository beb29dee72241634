/*
 * Shows one store's details at a route that carries the store's id. The route hands the id to
 * `renderStore`, where the loader passes the record on to `StoreInfo`. Control runs both ways: the
 * surrounding page picks the layout through `setDesktop`, and the shopper's taps go out to it as
 * named calls.
 */
import { BaseWidgetController } from '../../common/base-widget-controller'
import { PageLayout } from '../../common/page-layout'
import { inBackground } from '../../tools/in-background'
import { Outlet } from '../../view/outlet'
import { redraw } from '../../view/redraw'
import { Router } from '../../view/router'
import { StoreLoader } from '../store-loader'
import { StoreInfo } from './store-info'

/** Window width in px from which the map is beside the store's details. */
const MIN_WIDE_WIDTH = 800

/** The page with a store's details, for merchants' sites. */
export class StoreInfoWidgetController extends BaseWidgetController<'StoreInfo'> {
  override readonly router = new Router<{ widget: object; 'widget.info': { merchant_id: string } }>(
    {
      widget: { url: '/widget' },
      'widget.info': {
        url: '/:merchant_id',
        view: ({ merchant_id }) => this.renderStore(merchant_id),
      },
    },
  )

  /** Whether the merchant's page wants the narrow layout. If undefined, the frame's width decides. */
  private isMobile?: boolean

  override start() {
    super.start()
    // `innerWidth` is read only while rendering, so without this a resized frame would keep its
    // old layout.
    addEventListener('resize', redraw)
    this.registerCall('setDesktop', async isDesktop => {
      // Once set, this wins over the width, because `??` keeps `false` too: after
      // `setDesktop(true)`, a frame of 600 px still gets the wide layout.
      this.isMobile = !isDesktop
    })
    // Comes last, so that `setDesktop` is registered by the time readiness is announced.
    this.notifyReady()
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }

  private renderStore(merchantId: string) {
    return (
      <StoreLoader key={merchantId} merchantId={merchantId}>
        {merchant => (
          <StoreInfo
            merchant={merchant}
            isMobile={this.isMobile ?? innerWidth < MIN_WIDE_WIDTH}
            onMapClick={address => inBackground(this.makeCall('mapClicked', address))}
            onPhoneClick={phone => inBackground(this.makeCall('phoneClicked', phone))}
            onEmailClick={email => inBackground(this.makeCall('emailClicked', email))}
          />
        )}
      </StoreLoader>
    )
  }

  override view() {
    return (
      <PageLayout controller={this}>
        <Outlet router={this.router} />
      </PageLayout>
    )
  }
}
