import type { InitializationParams } from '../bridge/initialization-params'
import { addStyle, buildURL } from '../bridge/page/document-head'
import { safeUrl } from '../tools/safe-url'
import { BaseWidget, findElement } from './base-widget'
import { PageGate } from './page-gate'

interface AgeVerificationParams extends InitializationParams<'AgeVerification'> {
  /** The site's id. */
  webId?: string
  /** The question. */
  header?: string
  description?: string
  /** Where visitors go who are too young. */
  underAgeUrl?: string
  onLegalAge?(): void
  onUnderAge?(): void
}

/** Asks a visitor's age in front of the merchant's page, until the answer was yes once. */
export class AgeVerificationWidget extends BaseWidget<'AgeVerification'> {
  constructor(
    element: string | Element,
    params: AgeVerificationParams,
    onReady?: (widget: AgeVerificationWidget) => void,
  ) {
    const { webId = '', header, description, underAgeUrl, onLegalAge, onUnderAge, ...rest } = params
    const question = JSON.stringify({
      header: header?.trim() || 'Are you over 21?',
      description: description?.trim() ?? '',
    })
    const isVerified = wasVerified()
    const place = findElement(element)
    const gate = isVerified || !place ? undefined : new PageGate(place, 'Age check')
    super({
      name: 'AgeVerification',
      element: gate?.element ?? element,
      iframe_id: 'pellmora-age-verification-iframe',
      widget_base_url: buildURL('age_verification'),
      widget_url_hash: `#/widget/${encodeURIComponent(webId)}?age_params=${encodeURIComponent(question)}`,
      initialization_params: { ...rest, disable_location_hash_sync: true },
      on_ready: onReady,
      is_question: true,
      inline_widget: isVerified,
    })
    if (isVerified) {
      onLegalAge?.()
      return
    }
    addStyle('styles/manifests/age_check/age_check.css')
    this.on('questionDrawn', () => gate?.showQuestion())
    unanswered.push(() => {
      gate?.remove()
      onLegalAge?.()
    })
    this.on('onLegalAge', () => {
      rememberVerified()
      // Parts of a page that don't know of each other may all have asked.
      for (const enter of unanswered.splice(0)) enter()
    })
    this.on('onUnderAge', () => {
      gate?.remove()
      onUnderAge?.()
      const url = safeUrl(underAgeUrl)
      // The back button must not lead to the page without its gate.
      if (url) location.replace(url)
    })
  }

  /** Pages set this, and hear of the answer by `onLegalAge` and `onUnderAge`. */
  onAgeCheck() {}

  /** No link to the merchant's page may put another question. */
  protected override _getLocationHashValue() {
    return undefined
  }
}

const VERIFIED = 'ageVerified'
const unanswered: (() => void)[] = []

/** A visitor whose browser keeps nothing is asked each time. */
function wasVerified() {
  try {
    return Boolean(localStorage.getItem(VERIFIED))
  } catch {
    return false
  }
}

function rememberVerified() {
  try {
    localStorage.setItem(VERIFIED, 'true')
  } catch {}
}
