import { shellPlugin } from '../../../outside/native-shell'
import { service } from '../../../tools/service'
import { runLater } from '../../../view/run-later'

/** Why the app cannot be used at the moment. */
export type Outage = 'offline' | 'systemDown'

/** A phone says that it is online before anything can be reached. */
const SETTLING = 1000

/**
 * Knows whether the app can be used. Who loses the network goes on afterwards where she was; only a
 * start that was cut off begins anew.
 */
export class OfflineService {
  private hasNetwork = true
  private isDown = false
  private hasStarted = false
  private readonly listeners = new Set<() => void>()

  /** Watches a phone's network. Browsers know too little of theirs. */
  init() {
    let callOff = () => {}
    document.addEventListener('offline', () => {
      callOff()
      this.lost()
    })
    document.addEventListener('online', () => {
      callOff()
      callOff = runLater(SETTLING, () => this.found())
    })
    runLater(300, () => this.connectionStateCheck())
  }

  get outage(): Outage | undefined {
    if (!this.hasNetwork) return 'offline'
    return this.isDown ? 'systemDown' : undefined
  }

  /** Returns what ends it. */
  onChange(listener: () => void): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  /** From here on the app has all that it needs to go on after a while without network. */
  markStarted() {
    this.hasStarted = true
  }

  /** For what cannot go on without an answer that did not come. */
  systemIsDown() {
    // Where a phone has no network, that is why: the system may be well.
    if (shellPlugin('network')?.type === 'none') return this.lost()
    console.debug('Apparently our system is down :O')
    this.isDown = true
    this.tell()
  }

  /** Looks at the network as it is now. */
  connectionStateCheck() {
    const network = shellPlugin('network')
    if (network?.type === 'none') this.lost()
    else if (network) this.found()
  }

  /** The app begins anew, with everything fresh. */
  resetApp() {
    location.reload()
  }

  private lost() {
    if (!this.hasNetwork) return
    console.debug('App is offline')
    this.hasNetwork = false
    this.tell()
  }

  private found() {
    if (this.hasNetwork) return
    console.debug('App is online')
    if (this.isDown || !this.hasStarted) return this.resetApp()
    this.hasNetwork = true
    this.tell()
  }

  private tell() {
    for (const listener of this.listeners) listener()
  }
}

export const offline = service(() => new OfflineService())
