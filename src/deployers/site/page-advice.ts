import { errorLog } from '../../bridge/page/log'

/** What the configurations of merchants' pages say, whichever page it is. */
const KEYS = [
  'webId',
  'web_id',
  'merchantId',
  'currentMerchantId',
  'storeFrontUrl',
  'colorScheme',
  'sideMenu',
  'analytics',
  'showPolicies',
  'enableChat',
  'enableDynamicHeight',
  'enableInlineStoreFront',
  'enableInlineContainers',
  'enableInlineEvents',
  'showCheckAvailabilityButton',
  'showSubscribeToBackToStock',
  'containerId',
  'queryParams',
  'openProductPopup',
  'existingElement',
]

/** What no such page can do without. */
const NEEDED = {
  element: 'an element of the page, in which it stands',
  merchantId: 'the id of a store, or the webId of a site that has one',
  webId: 'the id of a site with a store',
  containerId: 'the id of what the store has arranged',
  productId: 'the id of a product',
}

type Needed = Partial<Record<keyof typeof NEEDED, unknown>>

/** Tells whoever writes the page why it stays empty. */
export function reportMissing(page: string, given: Needed): boolean {
  // An id, or what a library of the page makes of an element, is none.
  const isThere = (key: keyof Needed) =>
    key === 'element' ? (given.element as Element | undefined)?.replaceChildren : given[key]
  const missing = (Object.keys(given) as (keyof Needed)[]).filter(key => !isThere(key))
  for (const key of missing) errorLog(`${page} needs "${key}": ${NEEDED[key]}.`)
  return missing.length > 0
}

/** A site may keep things of its own in a configuration: only what looks like one of ours is a mistake. */
export function reportMisspelt(page: string, config: object) {
  for (const key of Object.keys(config)) {
    const meant = KEYS.includes(key) || KEYS.find(known => !(known in config) && isLike(known, key))
    if (meant && meant !== true)
      errorLog(`${page} knows no "${key}" in its configuration. Is "${meant}" meant?`)
  }
}

/** Has the same letters, but for one or two. */
function isLike(known: string, key: string): boolean {
  let rest = known.toLowerCase()
  let added = 0
  for (const letter of key.toLowerCase().replace(/[_-]/g, '')) {
    if (rest.includes(letter)) rest = rest.replace(letter, '')
    else added++
  }
  return added + rest.length <= 2
}
