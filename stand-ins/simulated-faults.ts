/**
 * The faults that we can simulate in other companies' services. Tests turn them on in code, and developers
 * by switches on a page.
 */
export const POSSIBLE_FAULTS = {
  maps: ['silent'],
  addressSearch: ['slow', 'refused', 'no results'],
  cards: ['silent', 'slow', 'refused'],
  signIn: ['silent', 'slow', 'refused'],
  /** The plug-in that a simulated phone lacks. */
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
export type ExternalService = keyof FaultTable
type ServiceFault<Service extends ExternalService> = FaultTable[Service][number]

type ActiveFaults = { [Service in ExternalService]?: ServiceFault<Service> }

const COOKIE_NAME = 'outside-faults'
/** How long a slow service takes to answer, in ms. */
const SLOW_ANSWER_MS = 3000

/**
 * Turns faults on and off. They are stored in a cookie, because all pages and frames at 127.0.0.1 share it,
 * even if their ports differ.
 */
export const simulatedFaults = {
  get<Service extends ExternalService>(service: Service): ServiceFault<Service> | undefined {
    return readFaultCookie()[service] as ServiceFault<Service> | undefined
  },

  set<Service extends ExternalService>(service: Service, fault?: ServiceFault<Service>): void {
    const { name, value, path } = faultCookie({ ...readFaultCookie(), [service]: fault })
    // biome-ignore lint/suspicious/noDocumentCookie: some browsers have no `cookieStore`
    document.cookie = `${name}=${value}; path=${path}`
  },

  heal(): void {
    // biome-ignore lint/suspicious/noDocumentCookie: some browsers have no `cookieStore`
    document.cookie = `${COOKIE_NAME}=; path=/; max-age=0`
  },

  /** Waits as long as the simulated service takes to answer. Returns its fault, if a fault is turned on. */
  async waitAndGetFault<Service extends ExternalService>(service: Service) {
    const fault = this.get(service)
    await new Promise(resolve => setTimeout(resolve, fault === 'slow' ? SLOW_ANSWER_MS : 0))
    return fault
  },
}

/** Lets a test turn faults on before it opens a page: `context.addCookies([faultCookie(…)])`. */
export function faultCookie(faults: ActiveFaults) {
  const value = encodeURIComponent(JSON.stringify(faults))
  return { name: COOKIE_NAME, value, domain: '127.0.0.1', path: '/' }
}

function readFaultCookie(): ActiveFaults {
  const [, value] = new RegExp(`${COOKIE_NAME}=([^;]*)`).exec(document.cookie) ?? []
  return value ? JSON.parse(decodeURIComponent(value)) : {}
}
