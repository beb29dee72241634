/*
 * Tests how the built widgets get from their host to a page: with the example from the docs, under
 * another host name, on a site that isn't listed yet, and across a change of builds. The tests
 * steer or count requests through the browser's routes and the widget server's own list. In
 * several of them, the age question in its frame is the sign that a widget works. They need a
 * finished build in dist, and take its name from the folder in dist/builds.
 */
import { cp, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { pathToFileURL } from 'node:url'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { StandInServers } from '../stand-ins/servers'
import { journey } from './journey'

const ageQuestion = (page: Page) =>
  page
    .frameLocator('#pellmora-age-verification-iframe')
    .getByText('We sell wine, beer and spirits to adults only.')

/** Reads the example of a merchant's page from the docs. Its script then loads from this test's server. */
async function readExamplePage(servers: StandInServers) {
  const docs = await readFile('docs/on-a-merchants-page.md', 'utf8')
  // Takes the first HTML block: the lazy pattern stops at the nearest closing fence, and the flag
  // s lets the dot match line breaks.
  const [, example = ''] = /```html\n(.*?)```/s.exec(docs) ?? []
  return example.replaceAll('http://127.0.0.1:3002', servers.widgets.origin)
}

journey('the page in the docs works', async ({ servers, page }) => {
  await page.goto(servers.site.origin)
  await page.setContent(await readExamplePage(servers))
  await ageQuestion(page).waitFor()
})

journey(
  'a widget host that our settings don’t name stays in use, even if its first style sheet is lost',
  async ({ servers, page }) => {
    // Both names lead to the same server, but for the browser they are different origins. So the
    // test gets an unknown host without starting another server.
    const host = servers.widgets.origin.replace('127.0.0.1', 'localhost')
    let requestCount = 0
    // The count is compared before it goes up: the first request sees 0 and is aborted, the second
    // sees 1 and goes through. A count of 2 therefore means one loss and one retry.
    await page.route(`${host}/styles/widget_loader.css*`, route =>
      requestCount++ ? route.continue() : route.abort(),
    )
    await page.goto(servers.site.origin)
    await page.setContent((await readExamplePage(servers)).replaceAll(servers.widgets.origin, host))
    await expect.poll(() => requestCount).toBe(2)
    await ageQuestion(page).waitFor()
    expect(await page.evaluate('pellmoraWidget.hostName')).toBe(host)
  },
)

journey('the console explains typical mistakes', async ({ servers, page }) => {
  // The last script makes the widget straight after the loader's tag, without waiting for the
  // window event. This is the first mistake.
  const body = `<!doctype html><title>Our shop</title><div id="age-gate"></div>
    <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>new pellmoraWidget.AgeVerificationWidget('age-gate', {})</script>`
  const errorWith = (words: string) =>
    page.waitForEvent('console', line => line.type() === 'error' && line.text().includes(words))

  await page.goto(servers.site.origin)
  // Listening begins before the content is set, or the message could come too early to be noticed.
  const tooEarly = errorWith('Make it once the window event PM_pellmoraWidgetReady has come')
  await page.setContent(body)
  await tooEarly

  // The content that is set next keeps this file address, so the same body now counts as a page
  // from disk.
  await page.goto(pathToFileURL('stand-ins/site/index.html').href)
  const fromDisk = errorWith('opened from disk')
  await page.setContent(body)
  await fromDisk
})

journey(
  'a new merchant’s site works as soon as it is on the list of sites',
  async ({ servers, page }) => {
    // The same site under its other name is a new origin, which is missing from the list until
    // allowFramesOn adds it.
    const origin = servers.site.origin.replace('127.0.0.1', 'localhost')
    const warning = page.waitForEvent('console', line => line.text().includes('not on the list'))
    await page.goto(`${origin}/age-gate.html`)
    expect((await warning).text()).toContain(`${origin} is not on the list of sites`)

    await servers.allowFramesOn(origin)
    await page.reload()
    await ageQuestion(page).waitFor()
  },
)

journey(
  'a page whose scripts are gone from the host reloads only once, even if it then gets the old build again',
  async ({ servers, page }) => {
    const [build = ''] = await readdir('dist/builds')
    let fetchCount = 0
    await page.route('**/store_mobile/', route => {
      // Only the page's own question for the newest build is answered here, with a build that
      // doesn't exist. The navigation to the same address goes on to the server, so a reload
      // brings the old build again.
      if (route.request().resourceType() !== 'fetch') return route.continue()
      fetchCount++
      return route.fulfill({ body: 'builds/newer/' })
    })
    // The promise resolves when the script fails to load, since its resolve function serves as the
    // error handler.
    const requestMissingScript = () =>
      page.evaluate(`new Promise(onerror => {
        const script = document.createElement('script')
        document.head.append(Object.assign(script, { src: '/builds/${build}/gone.js', onerror }))
      })`)
    await page.goto(`${servers.widgets.origin}/store_mobile/`)
    // The wait for the load event begins together with the request, because the reload can follow
    // the error at once.
    await Promise.all([page.waitForEvent('load'), requestMissingScript()])
    await requestMissingScript()
    // The page would ask for the newest build before it reloads, and so before this request.
    await page.evaluate(`fetch('/store_mobile/').then(() => {})`)
    // One fetch is the page's, after the first missing script, and one is the test's own. A third
    // would mean that the page had asked again after the second missing script.
    expect(fetchCount).toBe(2)
  },
)

/** Imitates a later build by a copy of this one, with another name for the folder of its scripts. */
async function imitateNextBuild(folder: string) {
  await cp('dist', folder, { recursive: true })
  const [build = ''] = await readdir(path.join(folder, 'builds'))
  for (const name of await readdir(folder, { recursive: true })) {
    if (!/\.(js|html)$/.test(name)) continue
    const text = await readFile(path.join(folder, name), 'utf8')
    const next = text.replaceAll('pellmoraModules', 'nextModules').replaceAll(build, 'next')
    await writeFile(path.join(folder, name), next)
  }
  // Copied only after the loop, so that the new folder gets the changed texts. The folder with the
  // old name stays, for pages that still ask for it.
  await cp(path.join(folder, 'builds', build), path.join(folder, 'builds/next'), {
    recursive: true,
  })
}

journey(
  'a browser that has cached files of an old build can use a new build',
  async ({ servers, page }) => {
    const shop = `${servers.site.origin}/age-gate.html`
    await page.goto(shop)
    await ageQuestion(page).waitFor()

    const folder = await mkdtemp(path.join(tmpdir(), 'next-build-'))
    await imitateNextBuild(folder)
    // The new folder goes in front of those that the server already has. The list of requests is
    // then emptied, so that the check below sees only the second visit.
    servers.widgets.folders.unshift(folder)
    servers.widgets.requests.length = 0
    await page.goto(`${shop}?again`)
    await ageQuestion(page).waitFor()
    // The merchant's page still runs the old build's loader, which the browser has cached.
    expect(servers.widgets.requests).not.toContain('/pellmora-widget-bundle.js')
    await rm(folder, { recursive: true })
  },
)
