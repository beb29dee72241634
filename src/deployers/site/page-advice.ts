import { errorLog } from '../../bridge/page/log'

/** Keys that merchants' pages can use in the configuration of at least one part of the shop. */
const KNOWN_KEYS = [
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

/** What the console says to merchants' developers about a missing value. */
const EXPLANATIONS = {
  element: 'an element of the page',
  merchantId: 'the id of a store, or a webId',
  webId: 'the id of a site with a store',
  containerId: 'the id of what the store has arranged',
  productId: 'the id of a product',
}

type RequiredValues = Partial<Record<keyof typeof EXPLANATIONS, unknown>>

/**
 * Logs which values are missing, so that merchants' developers know why their page stays empty. Returns
 * whether any is missing.
 */
export function reportMissing(className: string, given: RequiredValues): boolean {
  // `element` has to be a DOM element. Some pages give its id instead, or a jQuery object.
  const isGiven = (key: keyof RequiredValues) =>
    key === 'element' ? (given.element as Element | undefined)?.replaceChildren : given[key]
  const missing = (Object.keys(given) as (keyof RequiredValues)[]).filter(key => !isGiven(key))
  for (const key of missing) errorLog(`${className} needs "${key}": ${EXPLANATIONS[key]}.`)
  return missing.length > 0
}

/**
 * Logs keys that look like a misspelt key of ours. Other unknown keys are ignored, because a site may keep
 * values of its own in the configuration.
 */
export function reportMisspelt(className: string, config: object) {
  for (const key of Object.keys(config)) {
    const suggestion =
      KNOWN_KEYS.includes(key) ||
      KNOWN_KEYS.find(known => !(known in config) && isSimilar(known, key))
    if (suggestion && suggestion !== true)
      errorLog(`${className} knows no "${key}" in its configuration. Is "${suggestion}" meant?`)
  }
}

/** Whether two keys have the same letters, except for one or two. */
function isSimilar(known: string, key: string): boolean {
  let rest = known.toLowerCase()
  let added = 0
  for (const letter of key.toLowerCase().replace(/[_-]/g, '')) {
    if (rest.includes(letter)) rest = rest.replace(letter, '')
    else added++
  }
  return added + rest.length <= 2
}
