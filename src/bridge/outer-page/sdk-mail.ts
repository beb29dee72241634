import { copyOf } from '../../tools/same-content'
import { type RemoteMessage, send } from '../channel'
import { pellmoraWidget } from '../pellmora-widget'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    sdkMail?: SdkMail
  }
}

/** What tells the SDK frame for whom it works, in the order in which it wants to hear it. */
const IDENTITY = ['loadedOnMainWindow', 'SDK_setAPIHost', 'initInner', 'SDK_setClientOrigin'].map(
  name => `pellmora:${name}_request`,
)

/**
 * What a merchant's page says to its SDK frame, which must miss none of it: the frame can be slow to
 * start, and it starts anew whenever a page builder moves its element.
 */
export class SdkMail {
  private listener?: Window
  private readonly waiting: RemoteMessage[] = []
  private readonly identity = new Map<string, RemoteMessage>()

  constructor(private readonly frame: HTMLIFrameElement) {}

  /** Whether a message to this window has to wait. */
  holds(target: Window, message: RemoteMessage): boolean {
    if (target !== this.frame.contentWindow) return false
    const mustWait = target !== this.listener
    if (IDENTITY.includes(message.type))
      this.identity.set(message.type, copyOf(message) as RemoteMessage)
    else if (mustWait) this.waiting.push(copyOf(message) as RemoteMessage)
    return mustWait
  }

  /** The frame has started, for the first time or anew. */
  deliver() {
    const listener = this.frame.contentWindow as Window
    this.listener = listener
    const identity = IDENTITY.flatMap(type => this.identity.get(type) ?? [])
    for (const message of [...identity, ...this.waiting.splice(0)])
      send(listener, message, pellmoraWidget.hostName)
  }
}
