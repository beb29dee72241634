import { errorLog } from '../../bridge/page/log'

/** What the console says to merchants' developers about a missing value. */
const EXPLANATIONS = {
  element: 'an element of the page, in which it stands',
  merchantId: 'the id of a store, or the webId of a site that has one',
  webId: 'the id of a site with a store',
  containerId: 'the id of what the store has arranged',
  productId: 'the id of a product',
}

export type RequiredValue = keyof typeof EXPLANATIONS

export function explainMissing(className: string, missing: readonly RequiredValue[]) {
  for (const key of missing) errorLog(`${className} needs "${key}": ${EXPLANATIONS[key]}.`)
}

/**
 * Logs keys that look like a misspelt one of `knownKeys`. Other unknown keys are ignored, because a site may
 * keep values of its own in the configuration.
 */
export function correctKeys(className: string, config: object, knownKeys: readonly string[]) {
  for (const key of Object.keys(config)) {
    if (knownKeys.includes(key)) continue
    const suggestion = knownKeys.find(known => !(known in config) && isSimilar(known, key))
    if (suggestion)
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
