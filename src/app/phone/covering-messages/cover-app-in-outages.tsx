import { Component, type ComponentType } from 'preact'
import { spinner } from '../../../pieces/spinner'
import { runLater } from '../../../view/run-later'
import { type Outage, offlineService } from '../device/offline-service'
import { CoveringMessage, coverApp } from './cover-app'

/** From now on, covers the app with a message whenever the phone is offline or the system is down. */
export function coverAppInOutages() {
  let close: (() => void) | undefined
  offlineService().onChange(() => {
    const { outage } = offlineService()
    close?.()
    close = outage && coverApp(MESSAGES[outage], true)
    // The request for which the spinner waits won't be answered any more.
    if (outage) spinner().stop()
  })
}

class OfflineMessage extends Component {
  /** Whether the icon of the button "Reload" turns. */
  private spin = false

  private readonly checkConnection = () => {
    this.spin = true
    runLater(3000, () => {
      this.spin = false
    })
    offlineService().connectionStateCheck()
  }

  render() {
    return (
      <CoveringMessage title="You are offline">
        <i class="icon fa fa-heart-broken" />
        <h1 tabIndex={-1} data-autofocus>
          You are offline
        </h1>
        <button type="button" class="button-pellmora-alt" onClick={this.checkConnection}>
          <i class={`fa fa-refresh ${this.spin ? 'is-turning' : ''}`} /> Reload
        </button>
      </CoveringMessage>
    )
  }
}

function SystemDownMessage() {
  return (
    <CoveringMessage title="We are having some issues.">
      <p class="two-and-two">2+2=5</p>
      <i class="icon fa fa-frown" />
      <h1 tabIndex={-1} data-autofocus>
        We are having some issues.
      </h1>
      <p>Try again in a few minutes.</p>
      <button type="button" class="button-pellmora-alt" onClick={() => offlineService().resetApp()}>
        <i class="fa fa-refresh" /> Try again
      </button>
    </CoveringMessage>
  )
}

const MESSAGES: Record<Outage, ComponentType> = {
  offline: OfflineMessage,
  systemDown: SystemDownMessage,
}
