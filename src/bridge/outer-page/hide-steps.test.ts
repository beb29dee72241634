// @vitest-environment jsdom
import './hide-steps'
import { afterAll, expect, test } from 'vitest'
import { addUrl } from '../page/kept-routes'
import { onStep } from '../page/on-step'

const heard: string[] = []
const hear = () => heard.push('router')
addEventListener('popstate', hear)
onStep(() => heard.push('shop'))
afterAll(() => removeEventListener('popstate', hear))

const openBottle = () => addUrl(null, `${location.origin}/shop?product-id=7`)

// Where only "shop" is expected, both entries share the page's number and path but differ in their
// own number. Replacing the entry under `/visit` changes the path, and the menu's entry copies the
// bottle's own number, so the router must hear of those steps.
test.each<[string, unknown, () => void, string[]]>([
  ['from a bottle to the list', { key: 1 }, () => {}, ['shop']],
  ['on a site without a router', null, () => {}, ['router', 'shop']],
  [
    'from another page',
    { key: 1 },
    () => history.pushState({ key: 2 }, '', '/visit'),
    ['router', 'shop'],
  ],
  [
    'from a page that has taken the bottle’s place',
    { key: 1 },
    () => history.replaceState({ ...history.state, key: 2 }, '', '/visit'),
    ['router', 'shop'],
  ],
  [
    'from a menu of the site over the bottle',
    { key: 1 },
    () => history.pushState({ ...history.state, menu: 'open' }, ''),
    ['router', 'shop'],
  ],
])(
  'a site’s router learns only of its own steps back: %s',
  async (_, state, navigate, expected) => {
    history.pushState(state, '', '/shop')
    openBottle()
    navigate()
    heard.length = 0
    history.back()
    // `history.back()` returns before the step is made, so the result has to be polled.
    await expect.poll(() => heard).toEqual(expected)
  },
)
