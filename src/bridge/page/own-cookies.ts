/** Whether the browser accepts our cookies in this window. Some browsers refuse them in frames. */
export function canStoreCookies(): boolean {
  // biome-ignore lint/suspicious/noDocumentCookie: `cookieStore` is asynchronous, and this function must answer at once
  document.cookie = 'pellmora_kept=1; Max-Age=1'
  // In a frame, some browsers accept only a cookie with these attributes. Over http, some accept only a cookie
  // without them.
  // biome-ignore lint/suspicious/noDocumentCookie: `cookieStore` is asynchronous, and this function must answer at once
  document.cookie = 'pellmora_kept_in_frame=1; Max-Age=1; SameSite=None; Secure'
  return document.cookie.includes('pellmora_kept')
}

/**
 * Asks the browser to allow our cookies in this frame. Call this only when the shopper has tapped something.
 * The browser refuses if the shopper has never used our site in a window of its own. The caller can then open
 * such a window, but only at once: browsers block a window that opens long after a tap.
 */
export function requestCookieAccess(): Promise<void> {
  const refuse = () => Promise.reject(new Error('This browser cannot be asked for cookies.'))
  return document.requestStorageAccess?.() ?? refuse()
}
