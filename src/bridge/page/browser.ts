const { vendor = '', userAgent = '' } = globalThis.navigator ?? {}

/** Safari. On an iPhone, this is also true for other browsers, except Chrome. */
export function isSafari(): boolean {
  return vendor.includes('Apple') && !userAgent.includes('CriOS')
}

/** Whether this is the browser inside Facebook's app on an Apple device. On Android this is always false. */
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

/** Whether Google's crawler reads this page, to list it in search results. */
export function isGoogleBot(page: Window = window): boolean {
  return /googlebot/i.test(page.navigator.userAgent)
}

export const isTouchDevice =
  'ontouchstart' in globalThis || globalThis.navigator?.maxTouchPoints > 0
