import { color_scheme } from '../bridge/colors/color-scheme'
import { BaseWidgetController } from '../common/base-widget-controller'
import { CookieApproval } from '../common/cookie-approval'
import { CookieWarning } from '../common/cookie-warning'
import { watchHeight } from '../common/watch-height'
import { NamedButton } from '../pieces/named-button'
import { States } from '../view/states'

/**
 * The page that asks the shopper to allow our cookies. As a frame it is a notice over a merchant's page
 * whose browser blocks them; in a window of its own it has the button that allows them.
 */
export class CookieWarningController extends BaseWidgetController<'CookieWarning'> {
  override readonly states = new States({
    widget: {
      url: '/widget',
      view: () => (
        <div id="pm-cookie-warning-wrapper" class="pm-secondary-background" ref={this.reportHeight}>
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
    // In a window of its own, no page sends the store's colours: they are in the address. Values there that
    // are no colours are ignored.
    this.states.onStateChange(({ params }) => {
      if ('colors' in params) color_scheme.update(Object(params.colors))
    })
    this.notifyReady()
  }

  /** Keeps the frame as high as the notice, so that it covers no more of the merchant's page. */
  private readonly reportHeight = (notice: HTMLElement | null) => {
    if (notice) watchHeight(notice, height => this.makeCall('innerHeightChanged', height))
  }
}
