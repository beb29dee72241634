/** Protocols of URLs whose content can be a script. */
const SCRIPT_PROTOCOLS = ['javascript:', 'vbscript:', 'data:', 'blob:']

/**
 * Checks a URL that comes from the backend or a configuration. Returns the URL if a link to it can't
 * run a script in our page, and otherwise undefined.
 */
export function safeUrl(url: string | null | undefined): string | undefined {
  if (!url) return undefined
  try {
    // A comparison of texts would miss "Java\nScript:", which browsers also run.
    const { protocol } = new URL(url, 'https://relative.example')
    return SCRIPT_PROTOCOLS.includes(protocol) ? undefined : url
  } catch {
    return undefined
  }
}
