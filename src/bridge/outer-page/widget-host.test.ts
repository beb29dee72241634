// @vitest-environment jsdom
// @vitest-environment-options { "url": "https://shop.example/" }
import { expect, test } from 'vitest'
import { basicSettings } from '../../tools/basic-settings'
import { pellmoraWidget } from '../pellmora-widget'
import { chooseHostOrReloadScript } from './widget-host'

const { productionWidgetHost: production, stagingWidgetHost: staging } = basicSettings
const otherHost = 'https://own.example'

// The switch in the query matches in any letter case. In the bundle case the later of two wins,
// even after the `#`, so a staging loader moves to production. A switch with a value, `=1`,
// doesn't count. `findLoader` doesn't match `pellmora-widget-header.js`, so that case ends at the
// production host.
test.each([
  // [the loader's URL, the page's query, the chosen host, the script that replaces the loader]
  [`${otherHost}/pellmora-widget.min.js?v=1`, '', otherHost],
  [`${production}/pellmora-widget.js`, '?pellmora-production', production],
  [`${production}/pellmora-widget.js`, '?a=1&PELLMORA-Staging', staging, 'pellmora-widget.js'],
  [
    `${staging}/v2/pellmora-widget-bundle.js`,
    '?pellmora-staging&x#pellmora-production',
    production,
    'pellmora-widget-bundle.js',
  ],
  [`${production}/pellmora-widget.js`, '?pellmora-staging&x=PELLMORA-debug', production],
  [`${production}/pellmora-widget.js`, '?pellmora-staging=1', production],
  [`${otherHost}/scripts/pellmora-widget-header.js`, '', production],
  ['http://own.example/pellmora-widget.min.js', '', otherHost],
  ['http://127.0.0.1:3002/pellmora-widget.js', '', 'http://127.0.0.1:3002'],
])('a loader from %s on a page with "%s" uses %s', (src, query, host, replacement?: string) => {
  history.replaceState(null, '', `/${query}`)
  // Replacing the whole head also drops a script that the previous case added, so `findLoader`
  // sees only this one.
  document.head.innerHTML = `<script src="${src}"></script>`
  expect(chooseHostOrReloadScript()).toBe(!replacement)
  expect(pellmoraWidget.hostName).toBe(host)
  const scripts = [...document.scripts].map(script => script.src)
  // After a reload only the new script is left, with the old loader's file name on the requested
  // host.
  expect(scripts).toEqual([replacement ? `${host}/${replacement}` : src])
})
