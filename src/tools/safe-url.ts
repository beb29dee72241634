/** Protocols of addresses that can run code in this page. */
const SCRIPT_PROTOCOLS = ['javascript:', 'vbscript:', 'data:', 'blob:']

/**
 * Checks an address that comes from the backend or a configuration. Returns the address if a link to it can't
 * run a script in our page, and otherwise undefined.
 */
export function safeUrl(address: string | null | undefined): string | undefined {
  if (!address) return undefined
  try {
    // A comparison of texts would miss "Java\nScript:", which browsers also run.
    const { protocol } = new URL(address, 'https://relative.example')
    return SCRIPT_PROTOCOLS.includes(protocol) ? undefined : address
  } catch {
    return undefined
  }
}
