/** Addresses that are programs: followed, they would run in this page. */
const PROGRAMS = ['javascript:', 'vbscript:', 'data:', 'blob:']

/**
 * An address from the backend or a configuration, as far as it may be followed or shown; relative
 * ones, mail and telephone numbers may. The browser's own reading decides what kind it is, because
 * it overlooks blanks, line breaks and capitals in "java script:" just as it will on a tap.
 */
export function safeUrl(address: string | null | undefined): string | undefined {
  if (!address) return undefined
  try {
    const { protocol } = new URL(address, 'https://relative.example')
    return PROGRAMS.includes(protocol) ? undefined : address
  } catch {
    return undefined
  }
}
