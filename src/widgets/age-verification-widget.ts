import type { InitializationParams } from '../bridge/initialization-params'
import { addStyle, buildURL } from '../bridge/page/document-head'
import { browserStorage } from '../tools/browser-storage'
import { safeUrl } from '../tools/safe-url'
import { BaseWidget, findElement } from './base-widget'
import { PageGate } from './page-gate'

interface AgeVerificationParams extends InitializationParams<'AgeVerification'> {
  /** The site's web id, by which the backend knows the site's settings. */
  webId?: string
  /** The question that the visitor is asked. */
  header?: string
  description?: string
  /** Visitors who are too young are sent to this URL. */
  underAgeUrl?: string
  onLegalAge?(): void
  onUnderAge?(): void
}

/**
 * Covers the merchant's page until the visitor has said whether they are old enough. This browser isn't asked
 * again after a "yes".
 */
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
    const isVerified = Boolean(browserStorage.fetch(VERIFIED_KEY))
    const parent = findElement(element)
    const gate = isVerified || !parent ? undefined : new PageGate(parent, 'Age check')
    super({
      name: 'AgeVerification',
      element: gate?.element ?? element,
      iframe_id: 'pellmora-age-verification-iframe',
      widget_base_url: buildURL('age_verification'),
      widget_url_hash: `#/widget/${encodeURIComponent(webId)}?age_params=${encodeURIComponent(question)}`,
      initialization_params: { ...rest, disable_location_hash_sync: true },
      on_ready: onReady,
      hides_load_failure: true,
      inline_widget: isVerified,
    })
    if (isVerified) {
      onLegalAge?.()
      return
    }
    addStyle('styles/manifests/age_check/age_check.css')
    this.on('questionDrawn', () => gate?.showQuestion())
    onYesCallbacks.push(() => {
      gate?.remove()
      onLegalAge?.()
    })
    this.on('onLegalAge', () => {
      browserStorage.store(VERIFIED_KEY, 'true')
      // The page may ask the same question in several places: one answer counts for all.
      for (const confirm of onYesCallbacks.splice(0)) confirm()
    })
    this.on('onUnderAge', () => {
      gate?.remove()
      onUnderAge?.()
      const url = safeUrl(underAgeUrl)
      // Replaces the page in the browser's history: the back button must not show it without the question.
      if (url) location.replace(url)
    })
  }

  /** Never called. Merchants' older code may still replace this callback. */
  onAgeCheck() {}

  /** Ignores the page's URL: a link must not be able to change the question. */
  protected override _getLocationHashValue() {
    return undefined
  }
}

/** The key under which the browser remembers that the visitor is old enough. */
const VERIFIED_KEY = 'ageVerified'
/** For each question that still waits for its answer, what to do after a "yes". */
const onYesCallbacks: (() => void)[] = []
