import { shellPlugin } from '../../../outside/native-shell'
import { lazyService } from '../../../tools/lazy-service'
import { runLater } from '../../../view/run-later'

/** Why the app cannot be used at the moment. */
export type Outage = 'offline' | 'systemDown'

/** Phones report that they are online before requests work, so the app waits for this time. */
const ONLINE_DELAY_MS = 1000

/** Knows whether the app can be used: the phone needs a network, and the backend has to answer. */
export class OfflineService {
  private hasNetwork = true
  private isDown = false
  private hasStarted = false
  private readonly listeners = new Set<() => void>()

  /** Listens for changes of the phone's network. Not used in browsers, whose events are unreliable. */
  init() {
    let cancel = () => {}
    document.addEventListener('offline', () => {
      cancel()
      this.setOffline()
    })
    document.addEventListener('online', () => {
      cancel()
      cancel = runLater(ONLINE_DELAY_MS, () => this.setOnline())
    })
    runLater(300, () => this.connectionStateCheck())
  }

  get outage(): Outage | undefined {
    if (!this.hasNetwork) return 'offline'
    return this.isDown ? 'systemDown' : undefined
  }

  /** Returns a function that removes the listener. */
  onChange(listener: () => void): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  /**
   * Called when the app has started completely. From then on, the app needs no reload after a lost
   * connection.
   */
  markStarted() {
    this.hasStarted = true
  }

  /**
   * Covers the app with a message that the system is down. This function doesn't check that: callers know it,
   * because a necessary request has failed, like the request for the store.
   */
  systemIsDown() {
    // Without a network, requests fail even if the system works.
    if (shellPlugin('network')?.type === 'none') return this.setOffline()
    console.debug('Apparently our system is down :O')
    this.isDown = true
    this.notifyListeners()
  }

  /** Checks whether the phone has a network now. If the network is back, the app goes on or reloads. */
  connectionStateCheck() {
    const network = shellPlugin('network')
    if (network?.type === 'none') this.setOffline()
    else if (network) this.setOnline()
  }

  /** Only reloads the app's page, and deletes no data. */
  resetApp() {
    location.reload()
  }

  private setOffline() {
    if (!this.hasNetwork) return
    console.debug('App is offline')
    this.hasNetwork = false
    this.notifyListeners()
  }

  private setOnline() {
    if (this.hasNetwork) return
    console.debug('App is online')
    // Parts of the app are missing if its start was interrupted or the system was down.
    if (this.isDown || !this.hasStarted) return this.resetApp()
    this.hasNetwork = true
    this.notifyListeners()
  }

  private notifyListeners() {
    for (const listener of this.listeners) listener()
  }
}

export const offlineService = lazyService(() => new OfflineService())
