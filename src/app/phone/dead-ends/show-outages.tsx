/*
 * Shows a message over the app for as long as `offlineService` reports an outage. A single
 * listener reads the current outage on each change, removes the previous message and opens the one
 * that `SCREENS` assigns to the new outage.
 */
import { Component, type ComponentType } from 'preact'
import { spinner } from '../../../pieces/spinner'
import { runLater } from '../../../view/run-later'
import { type Outage, offline } from '../device/offline-service'
import { DeadEnd, openDeadEnd } from './dead-end'

/** Covers the app with a message while it is offline, or while the system is down. */
export function showOutages() {
  let close: (() => void) | undefined
  offline().onChange(() => {
    const { outage } = offline()
    // Closing comes first, so a change from "offline" to "systemDown" swaps the messages instead
    // of stacking them. When the outage ends, `close` becomes undefined and nothing is closed
    // twice.
    close?.()
    close = outage && openDeadEnd(SCREENS[outage], true)
    // The request behind the spinner won't be answered.
    if (outage) spinner().stop()
  })
}

class Offline extends Component {
  private spin = false

  private readonly checkConnection = () => {
    this.spin = true
    // The flag drops after a fixed three seconds, whatever the check finds and however long it
    // takes.
    runLater(3000, () => {
      this.spin = false
    })
    offline().connectionStateCheck()
  }

  render() {
    return (
      <DeadEnd title="You are offline">
        <i class="icon fa fa-heart-broken" />
        <h1 tabIndex={-1} data-autofocus>
          You are offline
        </h1>
        <button type="button" class="button-pellmora-alt" onClick={this.checkConnection}>
          <i class={`fa fa-refresh ${this.spin ? 'is-turning' : ''}`} /> Reload
        </button>
      </DeadEnd>
    )
  }
}

function SystemDown() {
  return (
    <DeadEnd title="We are having some issues.">
      <p class="two-and-two">2+2=5</p>
      <i class="icon fa fa-frown" />
      <h1 tabIndex={-1} data-autofocus>
        We are having some issues.
      </h1>
      <p>Try again in a few minutes.</p>
      <button type="button" class="button-pellmora-alt" onClick={() => offline().resetApp()}>
        <i class="fa fa-refresh" /> Try again
      </button>
    </DeadEnd>
  )
}

/**
 * The `Record` type makes the compiler demand a screen for each kind of outage.
 */
const SCREENS: Record<Outage, ComponentType> = { offline: Offline, systemDown: SystemDown }
