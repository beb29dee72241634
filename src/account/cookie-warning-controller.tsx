import { BaseWidgetController } from '../common/base-widget-controller'
import { CookieWarning } from '../common/cookie-warning'
import { widgetStates } from '../common/widget-states'

/** The page that asks for cookies, over a merchant's page where the browser keeps them away. */
export class CookieWarningController extends BaseWidgetController<'CookieWarning'> {
  override readonly states = widgetStates({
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

  constructor() {
    super('CookieWarning')
  }

  override start() {
    super.start()
    this.notifyReady()
  }
}
