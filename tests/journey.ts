import { type Browser, type BrowserContext, chromium, firefox, type Page } from 'playwright-core'
import { test as base } from 'vitest'
import { findBrowser, findOrInstallChromium } from '../scripts/browser'
import { type StandInServers, startServers } from '../stand-ins/servers'

interface JourneyFixtures {
  /** Each test file has its own browser. In a shared browser, the files would slow each other down. */
  browser: Browser
  /** Servers that only this test uses: a backend, a merchant's site, and the server of our own pages. */
  servers: StandInServers
  /** With reduced motion: a tap in the frame of a panel that still slides in would miss its target. */
  context: BrowserContext
  /** Errors thrown in the page or logged as bugs. The test fails if there is one at its end. */
  bugs: string[]
  /** The page that the shopper opens. An uncaught error in it counts as a bug. */
  page: Page
}

/** Matches console lines about bugs. Failed requests and what a site's security policy blocks are none. */
const BUG_PATTERN =
  /^pellmora-widget: Bug:|\b(Type|Range|Reference)Error: (?!Failed to fetch|NetworkError|.*Trusted)/

/** A test that drives the built system in a real browser, as a shopper does. */
export const journey = base.extend<JourneyFixtures>({
  browser: [
    // biome-ignore lint/correctness/noEmptyPattern: the fixture's first argument has to be a pattern
    async ({}, use) => {
      const browser = await chromium.launch({
        executablePath: findOrInstallChromium(),
        args: [
          '--disable-gpu',
          '--disable-quic',
          '--no-first-run',
          '--disable-background-networking',
        ],
      })
      await use(browser)
      await browser.close()
    },
    { scope: 'file' },
  ],
  // biome-ignore lint/correctness/noEmptyPattern: the fixture's first argument has to be a pattern
  servers: async ({}, use) => {
    const servers = await startServers()
    await use(servers)
    await servers.close()
  },
  context: async ({ browser }, use) => {
    const viewport = { width: 1200, height: 800 }
    const context = await browser.newContext({ viewport, reducedMotion: 'reduce' })
    context.setDefaultTimeout(30_000)
    await use(context)
    await context.close()
  },
  bugs: async ({ context }, use) => {
    const bugs: string[] = []
    context.on('console', line => {
      if (line.type() === 'error' && BUG_PATTERN.test(line.text())) bugs.push(line.text())
    })
    await use(bugs)
    if (bugs.length) throw new Error(bugs.join('\n'))
  },
  page: async ({ context, bugs }, use) => {
    const page = await context.newPage()
    page.on('pageerror', error => bugs.push(`Uncaught in the page: ${error.stack}`))
    await use(page)
  },
})

const firefoxPath = findBrowser('firefox')

/** Returns a test function that runs each test in Chromium, and in Firefox if that is installed. */
export function alsoInFirefox(kind: typeof journey) {
  const inFirefox = kind.extend({
    browser: [
      // biome-ignore lint/correctness/noEmptyPattern: the fixture's first argument has to be a pattern
      async ({}, use) => {
        // Keep playwright-core at 1.64: later versions begin with a command that Firefox ESR doesn't know.
        const browser = await firefox.launch({
          channel: 'moz-firefox',
          executablePath: firefoxPath,
        })
        await use(browser)
        await browser.close()
      },
      { scope: 'file' },
    ],
  })
  return (name: string, steps: (fixtures: JourneyFixtures) => Promise<void>) => {
    kind(name, steps)
    inFirefox.skipIf(!firefoxPath)(`${name} (in Firefox)`, steps)
  }
}

export const journeyAlsoInFirefox = alsoInFirefox(journey)

/** A test in a window of a phone's size, with a touch screen. */
export const phoneJourney = journey.extend({
  context: async ({ browser }, use) => {
    const viewport = { width: 360, height: 780 }
    const context = await browser.newContext({
      viewport,
      hasTouch: true,
      isMobile: true,
      reducedMotion: 'reduce',
    })
    context.setDefaultTimeout(30_000)
    await context.addInitScript(preventDoubleTaps)
    await use(context)
    await context.close()
  },
})

/**
 * Makes the browser report two quick taps as single taps. Tests tap faster than shoppers, and the app ignores
 * a second quick tap if the first has changed the screen.
 */
function preventDoubleTaps() {
  const { get } = Object.getOwnPropertyDescriptor(UIEvent.prototype, 'detail')!
  Object.defineProperty(UIEvent.prototype, 'detail', {
    get() {
      return Math.min(get!.call(this), 1)
    },
  })
}
