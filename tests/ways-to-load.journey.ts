import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect } from 'vitest'
import { journey } from './journey'

const OUR_SCRIPT = 'http://127.0.0.1:3002/pellmora-widget-bundle.js'
const ELEMENTS_SCRIPT = 'http://127.0.0.1:3002/scripts/widget_elements.js'

/** Creates a script that adds a script element with this text, as tag managers do. */
const addAsText = (text: string) =>
  `document.head.append(Object.assign(document.createElement('script'), { text: ${text} }))`

/** Creates a script that fetches the text of our script, and does something with it. */
const fetchText = (code: string) =>
  `<script>fetch('/copy.js').then(copy => copy.text()).then(text => ${code})</script>`

/**
 * How a site can load our script: each function creates the scripts of a page. `siteCode` is the site's own
 * script, as in the docs. The site has copies of our script in `/copy.js` and `/pellmora-widget-bundle.js`.
 */
const WAYS: Record<string, (siteCode: string) => string> = {
  'as a module': code =>
    `<script>${code}</script><script type="module" src="${OUR_SCRIPT}"></script>`,
  'with an import': code => `<script type="module">import '${OUR_SCRIPT}';\n${code}</script>`,
  'joined with its own in a strict file': () => `<script src="/joined.js"></script>`,
  'as the text of an added element': code =>
    `<script>${code}</script>${fetchText(addAsText('text'))}`,
  'as evaluated text': code => `<script>${code}</script>${fetchText('(0, eval)(text)')}`,
  'from a copy with another name': code =>
    `<script src="/copy.js"></script><script>${code}</script>`,
  'from a copy with our name': code =>
    `<script src="/pellmora-widget-bundle.js"></script><script>${code}</script>`,
  'twice, each time with its own code': code =>
    `<script async src="${OUR_SCRIPT}"></script><script>${code}</script>`.repeat(2),
  'long before it declares its function for the key': code => {
    const declaration = 'function pellmoraWidgetInit() { return '
    const lateCode = code.replace(/window.pellmoraWidgetInit = \(\) => (.*)/, `${declaration}$1 }`)
    // The first event comes with our default key.
    return `<script src="${OUR_SCRIPT}"></script><script>
      const addSiteCode = () => ${addAsText(JSON.stringify(lateCode))}
      addEventListener('PM_pellmoraWidgetReady', addSiteCode, { once: true })
    </script>`
  },
}

journey.for(Object.entries(WAYS))(
  'one shop comes, and the merchant’s page never reloads, if a site loads our script %s',
  async ([way, createScripts], { servers, context, page }) => {
    const docs = await readFile('docs/on-a-merchants-page.md', 'utf8')
    const [, markup = '', siteCode = ''] =
      /```html\n(.*?)<script async.*?<script>\n(.*?)<\/script>/s.exec(docs) ?? []
    const ourScript = await readFile('dist/pellmora-widget-bundle.js', 'utf8')
    const folder = await mkdtemp(path.join(tmpdir(), 'site-'))
    const addFile = (name: string, text: string) => writeFile(path.join(folder, name), text)
    await addFile('our-shop.html', markup + createScripts(siteCode))
    await addFile('joined.js', `'use strict';\n${ourScript};\n${siteCode}`)
    for (const name of ['copy.js', 'pellmora-widget-bundle.js']) await addFile(name, ourScript)
    servers.site.folders.unshift(folder)
    const warnings: string[] = []
    page.on('console', line => {
      if (line.type() === 'warning') warnings.push(line.text())
    })
    await context.addInitScript(`try { localStorage.setItem('ageVerified', 'true') } catch {}`)

    await page.goto(`${servers.site.origin}/our-shop.html`)
    const shop = page.frameLocator('#pellmora-store-front-iframe')
    await shop.locator('.name > *').first().click()
    await shop.locator('#product-cart-actions').getByText('Add To Cart').click()
    await page.locator('#pellmora-cart-button .badge').getByText('1').waitFor()
    // The merchant's page loads this late script when a frame asks it to scroll.
    const { requests } = servers.widgets
    await expect.poll(() => requests.some(file => file.endsWith('answer-frames.js'))).toBe(true)

    const count = (all: string[], file: string) => all.filter(name => name === file).length
    expect(count(servers.site.requests, '/our-shop.html')).toBe(1)
    expect(count(requests, '/store_front/')).toBe(1)
    expect(await page.evaluate('pellmoraWidget.initParams.api_key')).toBe('tarrow-finch')
    // The console tells the site's developers that their copy doesn't get our updates.
    const hasWarning = warnings.some(text => text.includes('has a copy of our script'))
    expect(hasWarning).toBe(/copy|joined/.test(way))
    await rm(folder, { recursive: true })
  },
)

journey.for([
  ['as a module', `<script type="module" src="${ELEMENTS_SCRIPT}"></script>`],
  ['as evaluated text', fetchText('(0, eval)(text)')],
  ['from a copy', '<script src="/copies/widget_elements.js"></script>'],
])('elements work if a site loads their script %s', async ([, script], { servers, page }) => {
  const example = await readFile('dist-site/elements/alone.html', 'utf8')
  const folder = await mkdtemp(path.join(tmpdir(), 'site-'))
  const copy = await readFile('dist/scripts/widget_elements.js')
  await mkdir(path.join(folder, 'copies'))
  await writeFile(path.join(folder, 'copies/widget_elements.js'), copy)
  await writeFile(path.join(folder, 'copy.js'), copy)
  const ownScript = `<script async src="${ELEMENTS_SCRIPT}"></script>`
  await writeFile(path.join(folder, 'article.html'), example.replace(ownScript, script ?? ''))
  servers.site.folders.unshift(folder)

  await page.goto(`${servers.site.origin}/article.html`)
  // The form is in a late script.
  await page.locator('pm-elements\\.form input').first().waitFor()
  await expect.poll(() => servers.widgets.requests).toContain('/styles/widget_elements.css')
  await rm(folder, { recursive: true })
})
