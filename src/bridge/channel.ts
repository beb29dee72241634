import { lazyService } from '../tools/lazy-service'
import { errorLog, log } from './page/log'
import { pellmoraWidget, type SdkGlobal } from './pellmora-widget'
import { generateUniqueId } from './unique-id'

type Callback = (data: unknown, sender: Window) => void

/** All our messages have a type that begins with this. So we can ignore messages of other scripts. */
const PREFIX = 'pellmora:'

/**
 * Messages that a frame sends to any page around it, because they contain nothing private. All other messages
 * wait until the frame trusts that page.
 */
const PUBLIC_MESSAGES = [
  'innerIsReady_request',
  'retrieveSourceContent_request',
  'SDK_getParams_request',
  'getEarlyRoute_request',
]

/**
 * Sends and receives messages between our windows:
 * - a merchant's page sends to all our frames on it;
 * - a page in a frame sends to the merchant's page around it;
 * - a page without frames, like the phone app, sends to itself.
 *
 * A window accepts messages only from itself and from the windows to which it sends.
 */
export class Channel {
  private readonly id = generateUniqueId()
  private readonly callbacks = new Map<string, Callback[]>()
  /** Messages that wait until this frame trusts its parent window. */
  private unsent: RemoteMessage[] = []
  /** The frames that are no longer blank, because they have loaded our page. */
  private readonly loadedFrames = new WeakSet<Window>()

  constructor(
    private readonly ownWindow: Window,
    /** The members of the global `pellmoraWidget` that the channel needs. */
    private readonly sdkGlobal: Pick<
      SdkGlobal,
      | 'hostName'
      | 'iframes'
      | 'frameElements'
      | 'sdkMail'
      | 'cartMail'
      | 'trustsParent'
      | 'parentOrigin'
      | 'allowedParentMessages'
    >,
  ) {
    ownWindow.addEventListener('message', event => this.receive(event))
  }

  addListener(name: string, callback: Callback) {
    // This must be a new list, because `receive` may just be calling the listeners in the old list.
    this.callbacks.set(name, [...(this.callbacks.get(name) ?? []), callback])
    this.debug(`Set callback for message: ${name}`)
  }

  /** Removes all listeners for messages of this name. */
  removeListener(name: string) {
    this.callbacks.delete(name)
    this.debug(`Deleted the callback for message: ${name}`)
  }

  /**
   * Sends a message from a merchant's page to all our frames there, or from a frame to the page around it.
   * With `to`, only one window gets the message: the frame of this `<iframe>` or, with `true`, this window.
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
      // These two queues take the messages that only the hidden SDK frame may get, and those for the cart's
      // frame while it is loading.
      if (sdkGlobal.sdkMail?.takes(message) || sdkGlobal.cartMail?.takes(message)) return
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
    // A frame that was removed from its page has no parent window, and can't send an answer.
    if (!this.ownWindow.parent) return
    const parentOrigin = asker === this.ownWindow.parent && this.sdkGlobal.parentOrigin
    send(asker, { type: PREFIX + name, data }, parentOrigin || this.frameOrigin)
  }

  /**
   * Returns a frame's window, and stores it in `iframes`: a frame gets a new window when its element is
   * moved.
   */
  private refreshFrameWindow(index: number) {
    const { iframes, frameElements } = this.sdkGlobal
    iframes[index] = frameElements[index]?.contentWindow ?? iframes[index]!
    return iframes[index]
  }

  private postToFrame(index: number, message: RemoteMessage) {
    const frame = this.refreshFrameWindow(index)
    // A frame whose element isn't in the page yet has no window.
    if (!frame) return
    try {
      if (!this.isBlank(frame)) send(frame, message, this.frameOrigin)
    } catch (error) {
      errorLog(`[${this.id}] -> Failed sending the message to the frame:`, error)
    }
  }

  /**
   * Whether a frame hasn't loaded our page yet. The browser would log an error for a message to such a frame,
   * because the frame doesn't have our origin yet.
   */
  private isBlank(frame: Window) {
    if (this.loadedFrames.has(frame)) return false
    try {
      if (frame.location.href === 'about:blank') return true
    } catch {
      // The frame has loaded a page of another origin, whose URL can't be read.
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
    // Merchants' own listeners read `same_frame`: whether the message comes from their own page.
    if (data?.request_id) data.same_frame = event.source === this.ownWindow
    for (const callback of callbacks) callback(data, event.source as Window)
  }

  /**
   * Whether a message comes from a window that we trust. When a frame first trusts the page around it, this
   * also sends the messages in `unsent` to that page.
   */
  private acceptSender(event: MessageEvent): boolean {
    const { source, origin } = event
    const { ownWindow, sdkGlobal } = this
    if (source === ownWindow) return true
    const { iframes } = sdkGlobal
    if (iframes.length) {
      const isOurs = iframes.some((_, index) => this.refreshFrameWindow(index) === source)
      return isOurs && origin === this.frameOrigin
    }
    if (source !== ownWindow.parent) return false
    if (origin !== sdkGlobal.parentOrigin) {
      // Sandboxed pages and local files have the origin "null", to which browsers can't send an answer.
      const trusted = origin !== 'null' && sdkGlobal.trustsParent?.(origin)
      if (trusted instanceof Promise) {
        // The message is ignored for now. If its origin is trusted, `receive` gets it again.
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

/** This window's channel for messages to our other windows. */
export const channel = lazyService(() => new Channel(window, pellmoraWidget))

export interface RemoteMessage {
  type: string
  data?: unknown
}

/** Sends a message to a window, but only if the window shows a page of this origin ("*" is any origin). */
export function send(target: Window, message: RemoteMessage, origin: string) {
  try {
    target.postMessage(message, origin)
  } catch (error) {
    if ((error as Error).name !== 'DataCloneError') throw error
    // Functions and elements can't be copied to another window, so they are left out.
    target.postMessage(JSON.parse(JSON.stringify(message)), origin)
  }
}
