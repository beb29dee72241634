/**
 * The faults that other companies' services can have. Tests switch them on, and so do developers, on the
 * pages that try these services.
 */
export const POSSIBLE_FAULTS = {
  maps: ['silent'],
  addressSearch: ['slow', 'refused', 'no results'],
  cards: ['silent', 'slow', 'refused'],
  signIn: ['silent', 'slow', 'refused'],
  missingPlugIn: [
    'preferences',
    'cookies',
    'dialogs',
    'push',
    'barcodeScanner',
    'cardScanner',
    'sharing',
    'inAppBrowser',
    'storeReview',
    'navigation',
    'network',
    'applePay',
  ],
} as const

type FaultTable = typeof POSSIBLE_FAULTS
export type OutsideService = keyof FaultTable
type OutsideFault<Service extends OutsideService> = FaultTable[Service][number]

type SwitchedFaults = { [Service in OutsideService]?: OutsideFault<Service> }

const COOKIE = 'outside-faults'
/** How long a slow service takes to answer, in ms. */
const SLOW_ANSWER_MS = 3000

/**
 * The faults that are switched on. They are stored in a cookie, because all pages and frames at
 * 127.0.0.1 share it, even if their ports differ.
 */
export const outsideFaults = {
  of<Service extends OutsideService>(service: Service): OutsideFault<Service> | undefined {
    return readFaultCookie()[service] as OutsideFault<Service> | undefined
  },

  set<Service extends OutsideService>(service: Service, fault?: OutsideFault<Service>): void {
    const { name, value, path } = faultCookie({ ...readFaultCookie(), [service]: fault })
    // biome-ignore lint/suspicious/noDocumentCookie: some browsers have no `cookieStore`
    document.cookie = `${name}=${value}; path=${path}`
  },

  heal(): void {
    // biome-ignore lint/suspicious/noDocumentCookie: some browsers have no `cookieStore`
    document.cookie = `${COOKIE}=; path=/; max-age=0`
  },

  /**
   * Waits as long as the service takes to answer, and returns its fault.
   */
  async waitAndGetFault<Service extends OutsideService>(service: Service) {
    const fault = this.of(service)
    await new Promise(resolve => setTimeout(resolve, fault === 'slow' ? SLOW_ANSWER_MS : 0))
    return fault
  },
}

/** Lets a test switch faults on before it opens a page: `context.addCookies([faultCookie(…)])`. */
export function faultCookie(faults: SwitchedFaults) {
  const value = encodeURIComponent(JSON.stringify(faults))
  return { name: COOKIE, value, domain: '127.0.0.1', path: '/' }
}

function readFaultCookie(): SwitchedFaults {
  const [, value] = new RegExp(`${COOKIE}=([^;]*)`).exec(document.cookie) ?? []
  return value ? JSON.parse(decodeURIComponent(value)) : {}
}
