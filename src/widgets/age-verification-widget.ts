import type { InitializationParams } from '../bridge/initialization-params'
import { addStyle, buildURL } from '../bridge/page/document-head'
import { safeUrl } from '../tools/safe-url'
import { BaseWidget } from './base-widget'

export interface AgeVerificationParams extends InitializationParams<'AgeVerification'> {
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
    const question = {
      header: header?.trim() || 'Are you over 21?',
      description: description?.trim() ?? '',
    }
    const isVerified = wasVerified()
    super({
      name: 'AgeVerification',
      element,
      iframe_id: 'pellmora-age-verification-iframe',
      widget_base_url: buildURL('age_verification'),
      widget_url_hash: `#/widget/${webId}?age_params=${encodeURIComponent(JSON.stringify(question))}`,
      initialization_params: { ...rest, disable_location_hash_sync: true },
      on_ready: () => {
        // A gate that cannot ask must not close the merchant's page.
        this.iframe?.container?.classList.add('show')
        this.iframe?.frame?.focus()
        onReady?.(this)
      },
      inline_widget: isVerified,
    })
    if (isVerified) {
      onLegalAge?.()
      return
    }
    addStyle('styles/manifests/age_check/age_check.css')
    this.registerCall('onLegalAge', () => {
      rememberVerified()
      this.iframe?.container?.remove()
      onLegalAge?.()
    })
    this.registerCall('onUnderAge', () => {
      this.iframe?.container?.remove()
      onUnderAge?.()
      const url = safeUrl(underAgeUrl)
      // The back button must not lead to the page without its gate.
      if (url) location.replace(url)
    })
  }

  /** No link to the merchant's page may put another question. */
  protected override _getLocationHashValue() {
    return undefined
  }
}

const VERIFIED = 'ageVerified'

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
