/** Whether the browser accepts our cookies in this window. In frames on other sites some browsers don't. */
export function canStoreCookies(): boolean {
  // In a frame some browsers accept only the second cookie, which not every browser accepts over http.
  // biome-ignore lint/suspicious/noDocumentCookie: `cookieStore` is asynchronous, and browsers allow `requestCookieAccess` only right after a tap
  document.cookie = 'pellmora_kept=1; Max-Age=1'
  // biome-ignore lint/suspicious/noDocumentCookie: as above
  document.cookie = 'pellmora_kept_in_frame=1; Max-Age=1; SameSite=None; Secure'
  return document.cookie.includes('pellmora_kept')
}

/**
 * Asks the browser to allow our cookies in this frame, which works only during a tap. The browser refuses
 * if the shopper has never used our site in a window of its own. The caller can still open such a window,
 * but only right after the refusal.
 */
export function requestCookieAccess(): Promise<void> {
  const refuse = () => Promise.reject(new Error('This browser cannot be asked for cookies.'))
  return document.requestStorageAccess?.() ?? refuse()
}
