/** Detects browsers, for the few places where one of them needs different code. */

const { vendor = '', userAgent = '' } = globalThis.navigator ?? {}

/** Safari, but not another maker's browser on an iPhone. */
export function isSafari(): boolean {
  return vendor.includes('Apple') && !userAgent.includes('CriOS')
}

export function isFacebookBrowser(): boolean {
  return vendor.includes('Apple') && userAgent.includes('FBAN')
}

export function isInternetExplorerBrowser(page: Window = window): boolean {
  return /MSIE |Trident\//.test(page.navigator.userAgent)
}

export function isMicrosoftBrowser(): boolean {
  return 'documentMode' in document || 'StyleMedia' in window
}

/**
 * Whether Google's crawler reads this page. For that crawler we change the page a little: see
 * `removeCanonicalTags`.
 */
export function isGoogleBot(page: Window = window): boolean {
  return /googlebot/i.test(page.navigator.userAgent)
}

export const isTouchDevice =
  'ontouchstart' in globalThis || globalThis.navigator?.maxTouchPoints > 0
