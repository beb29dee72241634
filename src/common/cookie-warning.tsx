import { Component } from 'preact'
import { areCookiesSent } from '../bridge/page/cookie-approval'
import { canStoreCookies, requestCookieAccess } from '../bridge/page/own-cookies'
import { call } from '../bridge/remote-function'
import { FixedAriaLabelButton } from '../pieces/fixed-aria-label-button'
import { backendSettings } from '../tools/backend-settings'

interface CookieWarningProps {
  /** Called when this warning is on the screen. */
  onDrawn?(): void
  /** Called when the browser sends our cookies to the backend. */
  onApproval(): void
}

/** Asks the shopper to allow cookies, if the browser blocks them in our frames. */
export class CookieWarning extends Component<CookieWarningProps> {
  private apiHost?: string
  private isStillBlocked = false

  override async componentDidMount() {
    const host = await call('SDK_getApiHost').catch(() => undefined)
    this.apiHost = host || backendSettings.productionApiHost
  }

  private readonly reportDrawn = (notice: Element | null) => {
    if (notice) this.props.onDrawn?.()
  }

  private async approveCookies(host: string) {
    const openWindow = () => call('openCookieApproval', host)
    // The browser blocks our cookies in some frame: if not in this one, then in another. Only a tap in a
    // window of our own site allows cookies in all frames.
    const request = canStoreCookies() ? openWindow() : requestCookieAccess().catch(openWindow)
    // A failure doesn't matter, because the next line asks the backend whether our cookies arrive.
    await request.catch(() => {})
    this.isStillBlocked = !(await areCookiesSent())
    if (!this.isStillBlocked) this.props.onApproval()
  }

  render() {
    const { apiHost } = this
    if (!apiHost) return null
    return (
      <div class="cookie-warning" ref={this.reportDrawn}>
        {this.isStillBlocked ? (
          <p role="alert">
            Your browser still keeps our cookies away. Please try once more, or allow cookies in its
            settings.
          </p>
        ) : (
          <>
            <p>Our website needs cookies in order to operate properly.</p>
            <p>Please click the button to allow cookies.</p>
          </>
        )}
        <FixedAriaLabelButton
          class="pm-btn"
          fixedAriaLabel="confirm-cookie-warning"
          onClick={() => this.approveCookies(apiHost)}
        >
          Allow cookies
        </FixedAriaLabelButton>
      </div>
    )
  }
}
