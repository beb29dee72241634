import { service } from '../tools/service'
import { errorLog, log } from './page/log'
import { type PellmoraWidget, pellmoraWidget } from './pellmora-widget'
import { generateUniqueId } from './unique-id'

type Callback = (data: unknown, sender: Window) => void

const PREFIX = 'pellmora:'

/** All that a framed page says before it knows who is around it: that it is there. */
const KNOCKS = ['innerIsReady_request', 'retrieveSourceContent_request', 'SDK_getParams_request']

/**
 * Named messages between a window and those it belongs to. A window with frames speaks to them, any
 * other to its parent, and a top window without frames to itself; frames never reach each other.
 *
 * Only messages of those same windows are heard, and of a parent only when this page trusts it.
 */
export class Channel {
  private readonly id = generateUniqueId()
  private readonly callbacks = new Map<string, Callback[]>()
  private held: RemoteMessage[] = []
  private readonly shown = new WeakSet<Window>()

  constructor(
    private readonly home: Window,
    private readonly shared: Pick<
      PellmoraWidget,
      | 'hostName'
      | 'iframes'
      | 'frameElements'
      | 'sdkMail'
      | 'cartMail'
      | 'trustsParent'
      | 'parentOrigin'
      | 'heardFromOutside'
    >,
  ) {
    home.addEventListener('message', event => this.receive(event))
  }

  addListener(name: string, callback: Callback) {
    // A new list, so that a message on its way is not delivered to whoever came later.
    this.callbacks.set(name, [...(this.callbacks.get(name) ?? []), callback])
    this.debug(`Set callback for message: ${name}`)
  }

  removeListener(name: string) {
    this.callbacks.delete(name)
    this.debug(`Deleted the callback for message: ${name}`)
  }

  /** `to` may be the element of a frame; anything else that is true keeps it in this window. */
  post(name: string, data?: unknown, to?: unknown) {
    const message = { type: PREFIX + name, data }
    const { home, shared } = this
    const { iframes } = shared
    const place = shared.frameElements.indexOf(to as HTMLIFrameElement)
    if (to && place < 0) {
      send(home, message, '*')
    } else if (iframes.length) {
      this.debug('Sending message to iframes:', name)
      if (shared.sdkMail?.takes(message) || shared.cartMail?.takes(message)) return
      if (to) this.postToFrame(place, message)
      else for (const place of iframes.keys()) this.postToFrame(place, message)
    } else {
      this.debug('Sent message to parent:', name)
      if (home.parent === home || shared.heardFromOutside) send(home, message, '*')
      else if (shared.parentOrigin) send(home.parent, message, shared.parentOrigin)
      else if (KNOCKS.includes(name)) send(home.parent, message, '*')
      else this.held.push(message)
    }
  }

  /** Answers the window that asked, be it this one: what it asked is no other's business. */
  reply(asker: Window, name: string, data?: unknown) {
    if (asker === this.home) return this.post(name, data, true)
    // The page around this frame is being left: whoever asked there has gone.
    if (!this.home.parent) return
    const parentOrigin = asker === this.home.parent && this.shared.parentOrigin
    send(asker, { type: PREFIX + name, data }, parentOrigin || this.widgetHost)
  }

  /** The window of a frame, as it is now. */
  private frameAt(place: number) {
    const { iframes, frameElements } = this.shared
    iframes[place] = frameElements[place]?.contentWindow ?? iframes[place]!
    return iframes[place]
  }

  private postToFrame(place: number, message: RemoteMessage) {
    const frame = this.frameAt(place)
    // It was made for a part of the page that is still to come.
    if (!frame) return
    try {
      if (!this.isBlank(frame)) send(frame, message, this.widgetHost)
    } catch (error) {
      errorLog(`[${this.id}] -> Failed sending the message to the frame:`, error)
    }
  }

  /** A frame is born with a blank page of our own origin, which hears nothing and would complain. */
  private isBlank(frame: Window) {
    if (this.shown.has(frame)) return false
    try {
      if (frame.location.href === 'about:blank') return true
    } catch {
      // Its page has arrived from another origin.
    }
    this.shown.add(frame)
    return false
  }

  private get widgetHost() {
    return this.shared.hostName || this.home.location.origin
  }

  private receive(event: MessageEvent) {
    const type = event.data?.type
    if (!type || typeof type !== 'string' || !this.isHeard(event)) return
    const name = /pellmora:(.*)/i.exec(type)?.[1]
    if (name === undefined) return this.debug('Received suspicious message, ignoring:')
    const { heardFromOutside = [name] } = this.shared
    if (event.source !== this.home && !heardFromOutside.includes(name)) return
    this.debug('Received message:', name)
    const callbacks = this.callbacks.get(name)
    if (!callbacks) {
      this.debug('callbacks', this.callbacks.keys())
      return this.debug('The message type is not registered, ignoring')
    }
    const { data } = event.data
    // For listeners of merchants' own, who want to tell their page's calls from its frames'.
    if (data?.request_id) data.same_frame = event.source === this.home
    for (const callback of callbacks) callback(data, event.source as Window)
  }

  private isHeard(event: MessageEvent): boolean {
    const { source, origin } = event
    const { home, shared } = this
    if (source === home) return true
    const { iframes } = shared
    if (iframes.length) {
      const isOurs = iframes.some((_, place) => this.frameAt(place) === source)
      return isOurs && origin === this.widgetHost
    }
    if (source !== home.parent) return false
    if (origin !== shared.parentOrigin) {
      // A sandboxed page or a local file has no origin, and could not be answered.
      const trusted = origin !== 'null' && shared.trustsParent?.(origin)
      if (trusted instanceof Promise) {
        // The message waits until it is known whose it is.
        trusted.then(isTrusted => {
          if (!isTrusted) return
          shared.parentOrigin = origin
          this.receive(event)
        })
        return false
      }
      if (!trusted) return false
      shared.parentOrigin = origin
    }
    for (const message of this.held.splice(0)) send(home.parent, message, origin)
    return true
  }

  private debug(line: string, ...data: unknown[]) {
    log(`[${this.id}] -> ${line}`, ...data)
  }
}

/** This window's own; merchants' code knows it as `pellmoraWidget.utils.messages`. */
export const channel = service(() => new Channel(window, pellmoraWidget))

export interface RemoteMessage {
  type: string
  data?: unknown
}

export function send(target: Window, message: RemoteMessage, origin: string) {
  try {
    target.postMessage(message, origin)
  } catch (error) {
    if ((error as Error).name !== 'DataCloneError') throw error
    // Functions, elements and the like do not cross; the rest of the message does.
    target.postMessage(JSON.parse(JSON.stringify(message)), origin)
  }
}
