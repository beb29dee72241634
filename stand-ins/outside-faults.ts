/** How the outside world can disappoint: what is switched on here happens until it is healed. */
export const OUTSIDE_FAULTS = {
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

type Table = typeof OUTSIDE_FAULTS
export type OutsideService = keyof Table
type OutsideFault<Service extends OutsideService> = Table[Service][number]

type SwitchedFaults = { [Service in OutsideService]?: OutsideFault<Service> }

const COOKIE = 'outside-faults'
const SLOW = 3000

/**
 * Kept in a cookie, which the windows of 127.0.0.1 share whatever their port: a switch in one page
 * counts in the frames of all others, too.
 */
export const outsideFaults = {
  of<Service extends OutsideService>(service: Service): OutsideFault<Service> | undefined {
    return read()[service] as OutsideFault<Service> | undefined
  },

  set<Service extends OutsideService>(service: Service, fault?: OutsideFault<Service>): void {
    const { name, value, path } = faultCookie({ ...read(), [service]: fault })
    // biome-ignore lint/suspicious/noDocumentCookie: the other way is missing in some browsers
    document.cookie = `${name}=${value}; path=${path}`
  },

  heal(): void {
    // biome-ignore lint/suspicious/noDocumentCookie: as above
    document.cookie = `${COOKIE}=; path=/; max-age=0`
  },

  /** For a stand-in that is asked something: never answers at once, and says what is wrong. */
  async meet<Service extends OutsideService>(service: Service) {
    const fault = this.of(service)
    await new Promise(resolve => setTimeout(resolve, fault === 'slow' ? SLOW : 0))
    return fault
  },
}

/** For journeys, which switch from outside the page: `context.addCookies([faultCookie(…)])`. */
export function faultCookie(faults: SwitchedFaults) {
  const value = encodeURIComponent(JSON.stringify(faults))
  return { name: COOKIE, value, domain: '127.0.0.1', path: '/' }
}

function read(): SwitchedFaults {
  const [, found] = new RegExp(`${COOKIE}=([^;]*)`).exec(document.cookie) ?? []
  return found ? JSON.parse(decodeURIComponent(found)) : {}
}
