import { service } from '../tools/service'
import { errorLog, log } from './page/log'
import { pellmoraWidget, type SdkGlobal } from './pellmora-widget'
import { generateUniqueId } from './unique-id'

type Callback = (data: unknown, sender: Window) => void

/** The beginning of the type of all our messages. Messages of other scripts on the page don't have it. */
const PREFIX = 'pellmora:'

/**
 * The messages that a frame sends to any parent page, because they hold nothing private. All others wait
 * until the frame trusts that page.
 */
const PUBLIC_MESSAGES = [
  'innerIsReady_request',
  'retrieveSourceContent_request',
  'SDK_getParams_request',
]

/**
 * Named messages between this window and its neighbours:
 * - a merchant's page with frames of ours sends to those frames;
 * - a page in a frame sends to its parent window;
 * - a top window without frames sends to itself.
 *
 * Frames never reach each other. A window accepts messages only from itself and from the windows that it
 * sends to. A frame also checks whether it trusts the parent window's origin.
 */
export class Channel {
  private readonly id = generateUniqueId()
  private readonly callbacks = new Map<string, Callback[]>()
  /** Messages that wait until this frame trusts its parent window. */
  private unsent: RemoteMessage[] = []
  /** The frames that have already left their first, blank page. */
  private readonly loadedFrames = new WeakSet<Window>()

  constructor(
    private readonly ownWindow: Window,
    /** The members of the global `pellmoraWidget` that the channel needs. */
    private readonly sdkGlobal: Pick<
      SdkGlobal,
      | 'hostName'
      | 'iframes'
      | 'frameElements'
      | 'sdkQueue'
      | 'cartQueue'
      | 'trustsParent'
      | 'parentOrigin'
      | 'allowedParentMessages'
    >,
  ) {
    ownWindow.addEventListener('message', event => this.receive(event))
  }

  addListener(name: string, callback: Callback) {
    // A new list, because `receive` may be going through the old one: a listener that is added during a
    // message doesn't get that message.
    this.callbacks.set(name, [...(this.callbacks.get(name) ?? []), callback])
    this.debug(`Set callback for message: ${name}`)
  }

  removeListener(name: string) {
    this.callbacks.delete(name)
    this.debug(`Deleted the callback for message: ${name}`)
  }

  /**
   * Sends a message to all neighbours. With `to` only one window gets it: a frame, given by its element, or
   * this window itself (`true`).
   */
  post(name: string, data?: unknown, to?: unknown) {
    const message = { type: PREFIX + name, data }
    const { ownWindow, sdkGlobal } = this
    const { iframes } = sdkGlobal
    const index = sdkGlobal.frameElements.indexOf(to as HTMLIFrameElement)
    if (to && index < 0) {
      send(ownWindow, message, '*')
    } else if (iframes.length) {
      this.debug('Sending message to iframes:', name)
      // While the SDK frame or the cart's frame is loading, `sdkQueue` or `cartQueue` keeps the messages for
      // that frame.
      if (sdkGlobal.sdkQueue?.trySend(message) || sdkGlobal.cartQueue?.tryKeep(message)) return
      if (to) this.postToFrame(index, message)
      else for (const index of iframes.keys()) this.postToFrame(index, message)
    } else {
      this.debug('Sent message to parent:', name)
      if (ownWindow.parent === ownWindow || sdkGlobal.allowedParentMessages)
        send(ownWindow, message, '*')
      else if (sdkGlobal.parentOrigin) send(ownWindow.parent, message, sdkGlobal.parentOrigin)
      else if (PUBLIC_MESSAGES.includes(name)) send(ownWindow.parent, message, '*')
      else this.unsent.push(message)
    }
  }

  /** Sends an answer to the window that asked, and to no other. */
  reply(asker: Window, name: string, data?: unknown) {
    if (asker === this.ownWindow) return this.post(name, data, true)
    // This frame has been removed from its page, and with it the way to the window that asked.
    if (!this.ownWindow.parent) return
    const parentOrigin = asker === this.ownWindow.parent && this.sdkGlobal.parentOrigin
    send(asker, { type: PREFIX + name, data }, parentOrigin || this.frameOrigin)
  }

  /** The current window of a frame. A frame gets a new window when its element is moved in the page. */
  private refreshFrame(index: number) {
    const { iframes, frameElements } = this.sdkGlobal
    iframes[index] = frameElements[index]?.contentWindow ?? iframes[index]!
    return iframes[index]
  }

  private postToFrame(index: number, message: RemoteMessage) {
    const frame = this.refreshFrame(index)
    // A frame whose element isn't in the page yet has no window.
    if (!frame) return
    try {
      if (!this.isBlank(frame)) send(frame, message, this.frameOrigin)
    } catch (error) {
      errorLog(`[${this.id}] -> Failed sending the message to the frame:`, error)
    }
  }

  /**
   * Whether a new frame still holds its first, blank page. That page has the same origin as this page,
   * so a message for the widget host would only log an error.
   */
  private isBlank(frame: Window) {
    if (this.loadedFrames.has(frame)) return false
    try {
      if (frame.location.href === 'about:blank') return true
    } catch {
      // Reading the address is forbidden once the frame holds a page of another origin.
    }
    this.loadedFrames.add(frame)
    return false
  }

  /** The origin of all our frames. */
  private get frameOrigin() {
    return this.sdkGlobal.hostName || this.ownWindow.location.origin
  }

  private receive(event: MessageEvent) {
    const type = event.data?.type
    if (!type || typeof type !== 'string' || !this.acceptSender(event)) return
    const name = /pellmora:(.*)/i.exec(type)?.[1]
    if (name === undefined) return this.debug('Received suspicious message, ignoring:')
    const { allowedParentMessages = [name] } = this.sdkGlobal
    if (event.source !== this.ownWindow && !allowedParentMessages.includes(name)) return
    this.debug('Received message:', name)
    const callbacks = this.callbacks.get(name)
    if (!callbacks) {
      this.debug('callbacks', this.callbacks.keys())
      return this.debug('The message type is not registered, ignoring')
    }
    const { data } = event.data
    // Merchants' own listeners read `same_frame`: it is true for calls of their page, false for calls of
    // frames.
    if (data?.request_id) data.same_frame = event.source === this.ownWindow
    for (const callback of callbacks) callback(data, event.source as Window)
  }

  /**
   * Decides whether a message comes from a window that we trust. When a frame accepts the first message of
   * its parent window, it stores the parent's origin, and sends the messages that have waited in `unsent`.
   */
  private acceptSender(event: MessageEvent): boolean {
    const { source, origin } = event
    const { ownWindow, sdkGlobal } = this
    if (source === ownWindow) return true
    const { iframes } = sdkGlobal
    if (iframes.length) {
      const isOurs = iframes.some((_, index) => this.refreshFrame(index) === source)
      return isOurs && origin === this.frameOrigin
    }
    if (source !== ownWindow.parent) return false
    if (origin !== sdkGlobal.parentOrigin) {
      // A page with the origin "null" is never trusted. Sandboxed pages and local files have this origin, and
      // browsers can't send them an answer.
      const trusted = origin !== 'null' && sdkGlobal.trustsParent?.(origin)
      if (trusted instanceof Promise) {
        // The message is received a second time when the origin turns out to be trusted.
        trusted.then(isTrusted => {
          if (!isTrusted) return
          sdkGlobal.parentOrigin = origin
          this.receive(event)
        })
        return false
      }
      if (!trusted) return false
      sdkGlobal.parentOrigin = origin
    }
    for (const message of this.unsent.splice(0)) send(ownWindow.parent, message, origin)
    return true
  }

  private debug(line: string, ...data: unknown[]) {
    log(`[${this.id}] -> ${line}`, ...data)
  }
}

/** The channel of this window. Merchants' code knows it as `pellmoraWidget.utils.messages`. */
export const channel = service(() => new Channel(window, pellmoraWidget))

export interface RemoteMessage {
  type: string
  data?: unknown
}

/**
 * Sends a message to a window. The message arrives only if the window shows a page from `origin`. With "*" it
 * always arrives.
 */
export function send(target: Window, message: RemoteMessage, origin: string) {
  try {
    target.postMessage(message, origin)
  } catch (error) {
    if ((error as Error).name !== 'DataCloneError') throw error
    // Functions and elements can't be copied to another window: the message goes without them.
    target.postMessage(JSON.parse(JSON.stringify(message)), origin)
  }
}
