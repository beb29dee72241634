import type { MerchantRecord } from '../client/records/merchant'
import { actions } from '../common/actions'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { showMessage } from '../common/show-message'
import { WidgetFrame } from '../common/widget-frame'
import { storeIdOf } from '../models/store-ids'
import { inBackground } from '../tools/in-background'
import { openURL } from '../tools/open-url'
import { Outlet } from '../view/outlet'
import { States } from '../view/states'
import type { OnActionsClick } from './notification'
import { Notifications } from './notifications'

interface NotificationsStates {
  widget: { merchant_id: string }
  'widget.notifications': object
}

/** What a store tells its customers, on a merchant's page. */
export class NotificationsWidgetController extends BaseWidgetController<'Notifications'> {
  /** Whose name a panel has at its top, where that is not the store's that wrote them. */
  private merchant?: MerchantRecord | string

  override readonly states = new States<NotificationsStates>({
    widget: {
      url: '/widget/:merchant_id',
      view: ({ merchant_id }) => (
        <WidgetFrame page={this} merchantId={this.headerOf(merchant_id)}>
          <Outlet />
        </WidgetFrame>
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
      this.merchant = merchant
    })
    // Browsers open a window only for the page in which somebody has tapped.
    actions().registerAction('openURL', ({ url, name }) => openURL(url, name))
    actions().registerAction('showMessage', showMessage)
    this.notifyReady()
  }

  private headerOf(merchantId: string) {
    return storeIdOf(this.merchant ?? this.getWidgetParam('merchant') ?? merchantId)
  }

  private readonly onActionsClick: OnActionsClick = ([button]) => {
    // The tap counts under the name that the store has given it, also where no action has that name.
    this.performWidgetAction(button?.callback?.split('.')[1] ?? '', button?.params)
  }

  close() {
    inBackground(this.makeCall('closeUs'))
  }
}
