import { color_scheme } from '../bridge/colors/color-scheme'
import { BaseWidgetController } from '../common/base-widget-controller'
import { CookieApproval } from '../common/cookie-approval'
import { CookieWarning } from '../common/cookie-warning'
import { watchHeight } from '../common/watch-height'
import { NamedButton } from '../pieces/named-button'
import { States } from '../view/states'

/**
 * The page that asks for cookies, over a merchant's page where the browser keeps them away. In a window
 * of its own it lets the shopper approve them.
 */
export class CookieWarningController extends BaseWidgetController<'CookieWarning'> {
  override readonly states = new States({
    widget: {
      url: '/widget',
      view: () => (
        <div id="pm-cookie-warning-wrapper" class="pm-secondary-background" ref={this.follow}>
          <CookieWarning
            onDrawn={() => this.makeCall('questionDrawn')}
            onApproval={() => this.makeCall('onCookiesApproved')}
          />
          <NamedButton
            class="pm-icon-button"
            label="close-cookie-warning"
            icon="fa-times"
            iconOnly
            onClick={() => this.makeCall('closeUs')}
          >
            Close
          </NamedButton>
        </div>
      ),
    },
    approval: {
      url: '/approval?host&colors:json',
      view: ({ host = '' }: { host?: string }) => (
        <div id="pm-cookie-approval-wrapper">
          <CookieApproval host={host} />
        </div>
      ),
    },
  })

  override start() {
    super.start()
    // A window of its own has no page around it that sends the store's. Nothing but colours gets from an
    // address into the sheet.
    this.states.onStateChange(({ params }) => {
      if ('colors' in params) color_scheme.update(Object(params.colors))
    })
    this.notifyReady()
  }

  /** It covers no more of the merchant's page than it needs. */
  private readonly follow = (notice: HTMLElement | null) => {
    if (notice) watchHeight(notice, height => this.makeCall('innerHeightChanged', height))
  }
}
