/** Detects browsers, for the few places that need other code in a certain browser. */

const { vendor = '', userAgent = '' } = globalThis.navigator ?? {}

/** Safari, but not another maker's browser on an iPhone. */
export function isSafari(): boolean {
  return vendor.includes('Apple') && !userAgent.includes('CriOS')
}

/** Detects the browser inside Facebook's app, but only on Apple devices. */
export function isFacebookBrowser(): boolean {
  return vendor.includes('Apple') && userAgent.includes('FBAN')
}

export function isInternetExplorerBrowser(page: Window = window): boolean {
  return /MSIE |Trident\//.test(page.navigator.userAgent)
}

/** Internet Explorer, or Edge before version 79. Newer versions of Edge work like Chrome. */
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
