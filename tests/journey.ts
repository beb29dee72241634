import { type Browser, type BrowserContext, chromium, firefox, type Page } from 'playwright-core'
import { test as base } from 'vitest'
import { ensureBrowser, findBrowser } from '../scripts/browser'
import { openWorld, type World } from '../stand-ins/world'

interface Journey {
  /** This file's own: one that draws the pages of all files at once keeps them waiting. */
  browser: Browser
  /** This journey's own shop, site and widget host. */
  world: World
  context: BrowserContext
  /** What was thrown in the page, or told of by the console as a bug. At the end there must be none. */
  bugs: string[]
  /** A page whose scripts must not throw: a merchant's page has to survive everything we do. */
  page: Page
}

/** Our own line for a bug, or an error of its kind in another line. */
const BUG =
  /^pellmora-widget: Bug:|\b(Type|Range|Reference)Error: (?!Failed to fetch|NetworkError|.*Trusted)/

/** A shopper's way through the built system, in a real browser. */
export const journey = base.extend<Journey>({
  browser: [
    // biome-ignore lint/correctness/noEmptyPattern: the fixture's first argument has to be a pattern
    async ({}, use) => {
      const browser = await chromium.launch({
        executablePath: ensureBrowser(),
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
  // biome-ignore lint/correctness/noEmptyPattern: as above
  world: async ({}, use) => {
    const world = await openWorld()
    await use(world)
    await world.close()
  },
  context: async ({ browser }, use) => {
    const context = await browser.newContext({ viewport: { width: 1200, height: 800 } })
    context.setDefaultTimeout(30_000)
    await use(context)
    await context.close()
  },
  bugs: async ({ context }, use) => {
    const bugs: string[] = []
    context.on('console', line => {
      if (line.type() === 'error' && BUG.test(line.text())) bugs.push(line.text())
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

const firefoxHere = findBrowser('firefox')

/** Has ways of this kind gone in Firefox as well. */
export function everywhere(kind: typeof journey) {
  const inFirefox = kind.extend({
    browser: [
      // biome-ignore lint/correctness/noEmptyPattern: as above
      async ({}, use) => {
        // From its 1.65 on, playwright-core begins with a command that Firefox ESR does not know.
        const browser = await firefox.launch({
          channel: 'moz-firefox',
          executablePath: firefoxHere,
        })
        await use(browser)
        await browser.close()
      },
      { scope: 'file' },
    ],
  })
  return (name: string, way: (given: Journey) => Promise<void>) => {
    kind(name, way)
    inFirefox.skipIf(!firefoxHere)(`${name} (in Firefox)`, way)
  }
}

export const journeyEverywhere = everywhere(journey)

/** The same in a window as big as a phone, which is tapped. */
export const phoneJourney = journey.extend({
  context: async ({ browser }, use) => {
    const viewport = { width: 360, height: 780 }
    const context = await browser.newContext({ viewport, hasTouch: true, isMobile: true })
    context.setDefaultTimeout(30_000)
    await context.addInitScript(eachTapCounts)
    await use(context)
    await context.close()
  },
})

/**
 * Shoppers read a screen before they tap on it. On a quick machine a journey does not: its tap on the
 * next screen would be the second half of a double tap, which the app rightly drops.
 */
function eachTapCounts() {
  const { get } = Object.getOwnPropertyDescriptor(UIEvent.prototype, 'detail')!
  Object.defineProperty(UIEvent.prototype, 'detail', {
    get() {
      return Math.min(get!.call(this), 1)
    },
  })
}
