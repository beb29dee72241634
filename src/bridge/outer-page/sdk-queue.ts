import { deepCopy } from '../../tools/same-content'
import { service } from '../../tools/service'
import { type RemoteMessage, send } from '../channel'
import { pellmoraWidget } from '../pellmora-widget'
import type { SdkFrameFunctions } from '../remote-functions'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    sdkQueue?: SdkQueue
  }
}

/**
 * The functions that the SDK frame answers. That frame loads again when a page builder moves its element, and
 * then knows nothing of earlier calls. What happens to these calls depends on the kind of the function:
 * - `identity` tells the frame for which site it works. The latest call of each function is repeated first.
 * - `question` only reads something. It is repeated if it has no answer yet.
 * - `action` may have changed something already. It is never repeated, and fails if it has no answer yet.
 */
const CALLS: Record<keyof SdkFrameFunctions, 'identity' | 'question' | 'action'> = {
  loadedOnMainWindow: 'identity',
  SDK_setAPIHost: 'identity',
  initInner: 'identity',
  SDK_setClientOrigin: 'identity',
  SDK_getApiHost: 'question',
  SDK_getParams: 'question',
  SDK_locationData: 'question',
  SDK_getMerchant: 'question',
  SDK_getSlimMerchant: 'question',
  SDK_getMerchantPolicies: 'question',
  SDK_preferredMerchants: 'question',
  SDK_cookieCheck: 'question',
  queryOfferingStores: 'question',
  getWidgetInputData: 'question',
  retrieveSourceContent: 'question',
  SDK_cookiesApproved: 'action',
  SDK_do: 'action',
  SDK_doJSON: 'action',
  sendPingStat: 'action',
  sendBuyStat: 'action',
  sendLocationStat: 'action',
  sendEvent: 'action',
}
/** The kinds from `CALLS` by the type of the call's message, like "pellmora:SDK_do_request". */
const kindsByMessageType = service(
  () => new Map(Object.entries(CALLS).map(([name, kind]) => [`pellmora:${name}_request`, kind])),
)

/**
 * Delivers the calls of a merchant's page to its SDK frame, and to no other frame. While that frame is
 * loading, the calls wait here.
 */
export class SdkQueue {
  /** The SDK frame's window, once its page listens. */
  private readyWindow: Window | null = null
  /** The latest `identity` call of each message type. */
  private readonly identityCalls = new Map<string, RemoteMessage>()
  /** Questions and actions without an answer, by request id. Unsent calls wait until the frame listens. */
  private readonly unanswered = new Map<string, { message: RemoteMessage; isSent: boolean }>()

  constructor(private readonly frame: HTMLIFrameElement) {}

  /**
   * Sends a call to the SDK frame, now or as soon as that frame listens. Returns false if the call is for
   * other frames.
   */
  trySend(message: RemoteMessage): boolean {
    const kind = kindsByMessageType().get(message.type)
    if (!kind) return false
    // The router of a merchant's app may have replaced the whole page, and removed this frame.
    if (this.frame.isConnected === false) document.body.append(this.frame.parentElement!)
    const { readyWindow, identityCalls, unanswered } = this
    const listens = readyWindow !== null && readyWindow === this.frame.contentWindow
    if (kind === 'identity') identityCalls.set(message.type, deepCopy(message) as RemoteMessage)
    else
      unanswered.set(requestIdOf(message), {
        message: deepCopy(message) as RemoteMessage,
        isSent: listens,
      })
    if (listens) send(readyWindow, message, pellmoraWidget.hostName)
    return true
  }

  /** Whether the site has given its key to `pellmoraWidget.init`. */
  get hasSiteKey() {
    return this.identityCalls.has('pellmora:initInner_request')
  }

  /** Removes a call that has its answer, so that it isn't sent again. */
  removeAnswered(requestId: string) {
    this.unanswered.delete(requestId)
  }

  /**
   * Sends the calls that have waited. Called when the SDK frame's page has started, for the first time or
   * again.
   */
  deliver() {
    this.readyWindow = this.frame.contentWindow
    const identityCalls = [...kindsByMessageType().keys()].flatMap(
      type => this.identityCalls.get(type) ?? [],
    )
    const unanswered = [...this.unanswered.values()]
    this.unanswered.clear()
    for (const message of identityCalls) this.trySend(message)
    for (const { message, isSent } of unanswered)
      if (isSent && isAction(message)) answerWithFailure(message)
      else this.trySend(message)
  }
}

/** Whether a call may have changed something. A GET request only reads, and can be repeated. */
function isAction({ type, data }: RemoteMessage) {
  const { inner_data } = data as { inner_data?: { method?: string } }
  return kindsByMessageType().get(type) === 'action' && inner_data?.method !== 'GET'
}

/** Answers a call with a failure, as if the request had not reached the backend. */
function answerWithFailure(message: RemoteMessage) {
  const type = message.type.replace(/request$/, `response_${requestIdOf(message)}_error`)
  send(window, { type, data: { status: 0, statusText: 'error' } }, '*')
}

function requestIdOf({ data }: RemoteMessage) {
  return String((data as { request_id?: string } | undefined)?.request_id)
}
