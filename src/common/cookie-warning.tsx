import { Component } from 'preact'
import { openCookieApproval } from '../bridge/page/cookie-approval'
import { call } from '../bridge/remote-function'
import { settings } from '../tools/settings'

interface CookieWarningProps {
  /** Called once there is something to read. */
  onDrawn?(): void
  onApproval(): void
}

/** Asks for cookies where the browser keeps them from a frame; shows once the backend is known. */
export class CookieWarning extends Component<CookieWarningProps> {
  private host?: string

  override async componentDidMount() {
    const host = await call('SDK_getApiHost').catch(() => undefined)
    this.host = host || settings.productionApiHost
  }

  private readonly tellDrawn = (notice: Element | null) => {
    if (notice) this.props.onDrawn?.()
  }

  private approveCookies(host: string) {
    openCookieApproval(host, this.props.onApproval)
  }

  render() {
    const { host } = this
    if (!host) return null
    return (
      <div class="cookie-warning" ref={this.tellDrawn}>
        <p>Our website needs cookies in order to operate properly.</p>
        <p>Please click the button to allow cookies.</p>
        <button
          type="button"
          class="pm-btn"
          aria-label="confirm-cookie-warning"
          aria-labelledby="confirm-cookie-warning"
          onClick={() => this.approveCookies(host)}
        >
          <span id="confirm-cookie-warning">Allow cookies</span>
        </button>
      </div>
    )
  }
}
