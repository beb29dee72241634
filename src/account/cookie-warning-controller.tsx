import { BaseWidgetController } from '../common/base-widget-controller'
import { CookieWarning } from '../common/cookie-warning'
import { States } from '../view/states'

/** The page that asks for cookies, over a merchant's page where the browser keeps them away. */
export class CookieWarningController extends BaseWidgetController<'CookieWarning'> {
  override readonly states = new States({
    widget: {
      url: '/widget',
      view: () => (
        <div id="pm-cookie-warning-wrapper" class="pm-secondary-background">
          <CookieWarning
            onDrawn={() => this.makeCall('questionDrawn')}
            onApproval={() => this.makeCall('onCookiesApproved')}
          />
        </div>
      ),
    },
  })

  override start() {
    super.start()
    this.notifyReady()
  }
}
