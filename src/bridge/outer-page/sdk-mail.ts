import { deepCopy } from '../../tools/same-content'
import { service } from '../../tools/service'
import { type RemoteMessage, send } from '../channel'
import { pellmoraWidget } from '../pellmora-widget'
import type { SdkFrameFunctions } from '../remote-functions'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    sdkMail?: SdkMail
  }
}

/**
 * What the SDK frame answers, and what becomes of a call when that frame starts anew: it is always
 * told again for whom it works, in this order, and asked again what it has not answered. A deed may
 * have been done: nobody repeats it, and nobody waits for its answer any longer.
 */
const CALLS: Record<keyof SdkFrameFunctions, 'identity' | 'question' | 'deed'> = {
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
  SDK_cookiesApproved: 'deed',
  SDK_do: 'deed',
  SDK_doJSON: 'deed',
  sendPingStat: 'deed',
  sendBuyStat: 'deed',
  sendLocationStat: 'deed',
  sendEvent: 'deed',
}
const kinds = service(
  () => new Map(Object.entries(CALLS).map(([name, kind]) => [`pellmora:${name}_request`, kind])),
)

/**
 * What a merchant's page says to its SDK frame, and to no other frame. None of it may be lost: the
 * frame can be slow to start, and it starts anew whenever a page builder moves its element.
 */
export class SdkMail {
  /** The frame's window whose page listens. */
  private listener: Window | null = null
  /** By type: the latest one counts. */
  private readonly identity = new Map<string, RemoteMessage>()
  /** By request id: what waits for the frame, and what it has not answered. */
  private readonly open = new Map<string, { message: RemoteMessage; isSent: boolean }>()

  constructor(private readonly frame: HTMLIFrameElement) {}

  /** Whether this is for the SDK frame; then it gets there, at once or when the frame listens. */
  takes(message: RemoteMessage): boolean {
    const kind = kinds().get(message.type)
    if (!kind) return false
    // A merchant's router may have built the whole page anew, without this frame.
    if (this.frame.isConnected === false) document.body.append(this.frame.parentElement!)
    const { listener, identity, open } = this
    const listens = listener !== null && listener === this.frame.contentWindow
    if (kind === 'identity') identity.set(message.type, deepCopy(message) as RemoteMessage)
    else open.set(idOf(message), { message: deepCopy(message) as RemoteMessage, isSent: listens })
    if (listens) send(listener, message, pellmoraWidget.hostName)
    return true
  }

  get hasSignedOn() {
    return this.identity.has('pellmora:initInner_request')
  }

  answered(requestId: string) {
    this.open.delete(requestId)
  }

  /** The frame has started, for the first time or anew. */
  deliver() {
    this.listener = this.frame.contentWindow
    const identity = [...kinds().keys()].flatMap(type => this.identity.get(type) ?? [])
    const open = [...this.open.values()]
    this.open.clear()
    for (const message of identity) this.takes(message)
    for (const { message, isSent } of open)
      if (isSent && isDeed(message)) fail(message)
      else this.takes(message)
  }
}

/** What only reads from the backend may be asked again, too. */
function isDeed({ type, data }: RemoteMessage) {
  const { inner_data } = data as { inner_data?: { method?: string } }
  return kinds().get(type) === 'deed' && inner_data?.method !== 'GET'
}

function fail(message: RemoteMessage) {
  const type = message.type.replace(/request$/, `response_${idOf(message)}_error`)
  send(window, { type, data: { status: 0, statusText: 'error' } }, '*')
}

function idOf({ data }: RemoteMessage) {
  return String((data as { request_id?: string } | undefined)?.request_id)
}
