import type { MerchantRecord } from '../client/records/merchant'
import { actionsService } from '../common/actions-service'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { PageLayout } from '../common/page-layout'
import { showMessage } from '../common/show-message'
import { storeIdOf } from '../models/store-ids'
import { inBackground } from '../tools/in-background'
import { openURL } from '../tools/open-url'
import { Outlet } from '../view/outlet'
import { Router } from '../view/router'
import type { OnActionsClick } from './notification-card'
import { Notifications } from './notifications'

/** The page's screens, each with its parameters. */
interface NotificationScreens {
  widget: { merchant_id: string }
  'widget.notifications': object
}

/** The page with a store's notifications, for merchants' sites. */
export class NotificationsWidgetController extends BaseWidgetController<'Notifications'> {
  /** The store whose name the header shows, if the merchant's page has set one. */
  private headerStore?: MerchantRecord | string

  override readonly router = new Router<NotificationScreens>({
    widget: {
      url: '/widget/:merchant_id',
      view: ({ merchant_id }) => (
        <PageLayout controller={this} merchantId={this.headerStoreId(merchant_id)}>
          <Outlet />
        </PageLayout>
      ),
    },
    'widget.notifications': {
      url: '/notifications',
      view: ({ merchant_id }) => (
        <Notifications
          key={merchant_id}
          merchantId={merchant_id}
          onActionsClick={this.onActionsClick}
        />
      ),
    },
  })

  override start() {
    super.start()
    closeOnEscape(() => this.getWidgetParam('show_header') && this.close())
    this.registerCall('setMerchant', async merchant => {
      this.headerStore = merchant
    })
    // `openURL` runs in this frame: if the merchant's page ran it, the browser might block the new window.
    actionsService().registerActions({
      openURL: ({ url, name }) => openURL(url, name),
      showMessage,
    })
    this.notifyReady()
  }

  private headerStoreId(merchantId: string) {
    return storeIdOf(this.headerStore ?? this.getWidgetParam('merchant') ?? merchantId)
  }

  /** Performs the first action of a notification. */
  private readonly onActionsClick: OnActionsClick = ([button]) => {
    // Without an action, this call still reports the tap to analytics.
    this.performWidgetAction(button?.callback?.split('.')[1] ?? '', button?.params)
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }
}
