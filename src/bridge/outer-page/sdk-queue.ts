import { lazyService } from '../../tools/lazy-service'
import { deepCopy } from '../../tools/same-content'
import { type RemoteMessage, send } from '../channel'
import { pellmoraWidget } from '../pellmora-widget'
import type { SdkFrameFunctions } from '../remote-functions'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    sdkMail?: SdkQueue
  }
}

/**
 * All calls to the SDK frame, the hidden frame that sends requests to the backend. When a script moves this
 * frame in the merchant's page, the browser loads the frame again, and all earlier calls are forgotten. The
 * kind of a call says what happens then:
 * - `setup` calls tell the frame for which site it works. They are sent again first.
 * - `read` calls are sent again if they have no answer yet.
 * - `write` calls may already have changed something at the backend. They fail if they have no answer yet.
 *   Only their GET requests are sent again.
 */
const CALL_KINDS: Record<keyof SdkFrameFunctions, 'setup' | 'read' | 'write'> = {
  loadedOnMainWindow: 'setup',
  SDK_setAPIHost: 'setup',
  initInner: 'setup',
  SDK_setClientOrigin: 'setup',
  SDK_getApiHost: 'read',
  SDK_getParams: 'read',
  SDK_locationData: 'read',
  SDK_getMerchant: 'read',
  SDK_getSlimMerchant: 'read',
  SDK_getMerchantPolicies: 'read',
  SDK_preferredMerchants: 'read',
  SDK_cookieCheck: 'read',
  queryOfferingStores: 'read',
  getWidgetInputData: 'read',
  retrieveSourceContent: 'read',
  SDK_cookiesApproved: 'write',
  SDK_do: 'write',
  SDK_doJSON: 'write',
  sendPingStat: 'write',
  sendBuyStat: 'write',
  sendLocationStat: 'write',
  sendEvent: 'write',
}

/** The kind of each call, by the type of its message: `write` for "pellmora:SDK_do_request". */
const callKindsByMessageType = lazyService(
  () =>
    new Map(Object.entries(CALL_KINDS).map(([name, kind]) => [`pellmora:${name}_request`, kind])),
)

/**
 * Delivers the calls of a merchant's page to its SDK frame, and to no other frame. While that frame is
 * loading, the calls wait here.
 *
 * Never rename `pellmoraWidget.sdkMail` or its public members: cached scripts of earlier builds use them.
 */
export class SdkQueue {
  /** The SDK frame's window, as soon as the frame's page can receive calls. */
  private readyWindow: Window | null = null
  /** The latest `setup` calls (see `CALL_KINDS`), by the types of their messages. */
  private readonly setupCalls = new Map<string, RemoteMessage>()
  /** All `read` and `write` calls that have no answer yet, by their request ids. */
  private readonly unanswered = new Map<string, { message: RemoteMessage; isSent: boolean }>()

  constructor(private readonly frame: HTMLIFrameElement) {}

  /**
   * Sends a call to the SDK frame, now or as soon as that frame listens. Returns false if the call is for
   * other frames.
   */
  takes(message: RemoteMessage): boolean {
    const kind = callKindsByMessageType().get(message.type)
    if (!kind) return false
    // On a single-page site, the site's router may have removed this frame with the rest of the page.
    if (this.frame.isConnected === false) document.body.append(this.frame.parentElement!)
    const { readyWindow, setupCalls, unanswered } = this
    const listens = readyWindow !== null && readyWindow === this.frame.contentWindow
    if (kind === 'setup') setupCalls.set(message.type, deepCopy(message) as RemoteMessage)
    else
      unanswered.set(requestIdOf(message), {
        message: deepCopy(message) as RemoteMessage,
        isSent: listens,
      })
    if (listens) send(readyWindow, message, pellmoraWidget.hostName)
    return true
  }

  /** Whether the site has given its key to `pellmoraWidget.init`. */
  get hasSignedOn() {
    return this.setupCalls.has('pellmora:initInner_request')
  }

  /** Removes a call that has its answer, so that it isn't sent again. */
  answered(requestId: string) {
    this.unanswered.delete(requestId)
  }

  /** Sends the calls that have waited. Runs each time that the SDK frame's page has started. */
  deliver() {
    this.readyWindow = this.frame.contentWindow
    const setupCalls = [...callKindsByMessageType().keys()].flatMap(
      type => this.setupCalls.get(type) ?? [],
    )
    const unanswered = [...this.unanswered.values()]
    this.unanswered.clear()
    for (const message of setupCalls) this.takes(message)
    for (const { message, isSent } of unanswered)
      if (isSent && hasSideEffects(message)) answerWithFailure(message)
      else this.takes(message)
  }
}

/** Whether a call can change something at the backend. A GET request only reads, even in a `write` call. */
function hasSideEffects({ type, data }: RemoteMessage) {
  const { inner_data } = data as { inner_data?: { method?: string } }
  return callKindsByMessageType().get(type) === 'write' && inner_data?.method !== 'GET'
}

/** Answers a call with a failure, as if the request had not reached the backend. */
function answerWithFailure(message: RemoteMessage) {
  const type = message.type.replace(/request$/, `response_${requestIdOf(message)}_error`)
  send(window, { type, data: { status: 0, statusText: 'error' } }, '*')
}

function requestIdOf({ data }: RemoteMessage) {
  return String((data as { request_id?: string } | undefined)?.request_id)
}
