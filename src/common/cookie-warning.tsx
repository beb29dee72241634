import { Component } from 'preact'
import { seesCookies } from '../bridge/page/cookie-approval'
import { keepsCookies, requestCookies } from '../bridge/page/own-cookies'
import { call } from '../bridge/remote-function'
import { NamedButton } from '../pieces/named-button'
import { backendSettings } from '../tools/backend-settings'

interface CookieWarningProps {
  /** Called once there is something to read. */
  onDrawn?(): void
  /** All of our windows in the merchant's page have their cookies. */
  onApproval(): void
}

/** Asks for cookies where the browser keeps them from a frame; shows once the backend is known. */
export class CookieWarning extends Component<CookieWarningProps> {
  private host?: string
  private isRefused = false

  override async componentDidMount() {
    const host = await call('SDK_getApiHost').catch(() => undefined)
    this.host = host || backendSettings.productionApiHost
  }

  private readonly tellDrawn = (notice: Element | null) => {
    if (notice) this.props.onDrawn?.()
  }

  private async approveCookies(host: string) {
    const openWindow = () => call('openCookieApproval', host)
    // A browser may have given them to this frame and to no other: then the window helps.
    const asked = keepsCookies() ? openWindow() : requestCookies().catch(openWindow)
    // Whatever came of that, the backend knows whether they are there.
    await asked.catch(() => {})
    this.isRefused = !(await seesCookies())
    if (!this.isRefused) this.props.onApproval()
  }

  render() {
    const { host } = this
    if (!host) return null
    return (
      <div class="cookie-warning" ref={this.tellDrawn}>
        {this.isRefused ? (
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
        <NamedButton
          class="pm-btn"
          label="confirm-cookie-warning"
          onClick={() => this.approveCookies(host)}
        >
          Allow cookies
        </NamedButton>
      </div>
    )
  }
}
