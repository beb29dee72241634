import { inBackground } from '../../tools/in-background'
import '../../tools/late-scripts'
import type { RequiredValue } from './advise-developer'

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

type RequiredValues = Partial<Record<RequiredValue, unknown>>

/**
 * Logs which values are missing, so that merchants' developers know why their page stays empty. Returns
 * whether any is missing.
 */
export function reportMissing(className: string, given: RequiredValues): boolean {
  // `element` has to be a DOM element. Some pages give its id instead, or a jQuery object.
  const isGiven = (key: keyof RequiredValues) =>
    key === 'element' ? (given.element as Element | undefined)?.replaceChildren : given[key]
  const missing = (Object.keys(given) as (keyof RequiredValues)[]).filter(key => !isGiven(key))
  if (missing.length) advise(advice => advice.explainMissing(className, missing))
  return missing.length > 0
}

/** Logs keys that look like a misspelt key of ours. */
export function reportMisspelt(className: string, config: object) {
  if (Object.keys(config).some(key => !KNOWN_KEYS.includes(key)))
    advise(advice => advice.correctKeys(className, config, KNOWN_KEYS))
}

/** Most pages need no advice, so the script with the texts loads late. */
function advise(give: (advice: typeof import('./advise-developer')) => void) {
  inBackground(import('./advise-developer').then(give))
}
