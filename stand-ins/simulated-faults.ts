/**
 * The faults that we can simulate in other companies' services. Tests turn them on in code, and developers
 * by switches on a page.
 */
export const POSSIBLE_FAULTS = {
  maps: ['silent'],
  addressSearch: ['slow', 'refused', 'no results'],
  cards: ['silent', 'slow', 'refused'],
  signIn: ['silent', 'slow', 'refused'],
  /** The phone's plug-ins. The simulated phone works without the one that is chosen. */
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
export type FaultSetting = keyof FaultTable
type FaultIn<Setting extends FaultSetting> = FaultTable[Setting][number]

type ActiveFaults = { [Setting in FaultSetting]?: FaultIn<Setting> }

const COOKIE_NAME = 'outside-faults'
const SLOW_ANSWER_MS = 3000

/**
 * Turns faults on and off. They are stored in a cookie, because all pages and frames at 127.0.0.1 share it,
 * even if their ports differ.
 */
export const simulatedFaults = {
  get<Setting extends FaultSetting>(setting: Setting): FaultIn<Setting> | undefined {
    return readFaultCookie()[setting] as FaultIn<Setting> | undefined
  },

  set<Setting extends FaultSetting>(setting: Setting, fault?: FaultIn<Setting>): void {
    const { name, value, path } = faultCookie({ ...readFaultCookie(), [setting]: fault })
    // biome-ignore lint/suspicious/noDocumentCookie: some browsers have no `cookieStore`
    document.cookie = `${name}=${value}; path=${path}`
  },

  heal(): void {
    // biome-ignore lint/suspicious/noDocumentCookie: some browsers have no `cookieStore`
    document.cookie = `${COOKIE_NAME}=; path=/; max-age=0`
  },

  /** Waits as long as the simulated service takes to answer. */
  async waitAndGetFault<Setting extends FaultSetting>(setting: Setting) {
    const fault = this.get(setting)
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
