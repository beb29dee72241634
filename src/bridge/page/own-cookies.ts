/**
 * Whether the browser keeps our cookies in this very window. It may keep them from frames on other
 * people's pages.
 */
export function keepsCookies(): boolean {
  // Frames may need the second one, which a page without encryption can't set everywhere.
  // biome-ignore lint/suspicious/noDocumentCookie: the other way to cookies answers later than a tap can wait
  document.cookie = 'pellmora_kept=1; Max-Age=1'
  // biome-ignore lint/suspicious/noDocumentCookie: as above
  document.cookie = 'pellmora_kept_in_frame=1; Max-Age=1; SameSite=None; Secure'
  return document.cookie.includes('pellmora_kept')
}

/**
 * Asks the browser for them, which hears only what comes right with a tap. It refuses a shopper who has
 * not used a window of ours yet; such a window may open right with that refusal, and no step later.
 */
export function requestCookies(): Promise<void> {
  const none = () => Promise.reject(new Error('This browser cannot be asked for cookies.'))
  return document.requestStorageAccess?.() ?? none()
}
