import { color_scheme } from '../bridge/colors/color-scheme'
import { BaseWidgetController } from '../common/base-widget-controller'
import { CookieApproval } from '../common/cookie-approval'
import { CookieWarning } from '../common/cookie-warning'
import { watchHeight } from '../common/watch-height'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { Router } from '../view/router'

/**
 * Asks the shopper to allow our cookies. The screen `widget` is a notice over the merchant's page. The screen
 * `approval` has the button that allows the cookies, in a window of its own.
 */
export class CookieWarningController extends BaseWidgetController<'CookieWarning'> {
  override readonly router = new Router({
    widget: {
      url: '/widget',
      view: () => (
        <div id="pm-cookie-warning-wrapper" class="pm-secondary-background" ref={this.reportHeight}>
          <CookieWarning
            onDrawn={() => this.makeCall('questionDrawn')}
            onApproval={() => this.makeCall('onCookiesApproved')}
          />
          <FixedAriaLabelButton
            class="pm-icon-button"
            fixedAriaLabel="close-cookie-warning"
            icon="fa-times"
            iconOnly
            onClick={() => this.makeCall('closeUs')}
          >
            Close
          </FixedAriaLabelButton>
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
    // In a window of its own, this page gets no colours from a merchant's page. It reads them from its URL,
    // and ignores invalid values.
    this.router.onStateChange(({ params }) => {
      if ('colors' in params) color_scheme.update(Object(params.colors))
    })
    this.notifyReady()
  }

  /** Makes the frame as high as the notice, so that it covers no more of the merchant's page than needed. */
  private readonly reportHeight = (notice: HTMLElement | null) => {
    if (notice) watchHeight(notice, height => this.makeCall('innerHeightChanged', height))
  }
}
