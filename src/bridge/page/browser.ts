/** Which browser this is, where one needs a way of its own. */

const { vendor = '', userAgent = '' } = globalThis.navigator ?? {}

/** Safari and every other browser of its maker, but not others' browsers on iPhones. */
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

/** The search engine's crawler, which has to find the merchant's page as search engines like it. */
export function isGoogleBot(page: Window = window): boolean {
  return /googlebot/i.test(page.navigator.userAgent)
}

export const isTouchDevice =
  'ontouchstart' in globalThis || globalThis.navigator?.maxTouchPoints > 0
