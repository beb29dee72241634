/** The end of a URL, from its first "?" on. If the URL has no "?", the result is still a single "?". */
export function getQueryAndHash(url: string): string {
  const start = url.indexOf('?')
  return start < 0 ? '?' : url.slice(start)
}

/**
 * A switch is a word in a URL, like "?pellmora-staging", with which developers choose another server, for
 * example. A parameter with a value, like "pellmora-staging=1", is no switch.
 *
 * Returns the value in `valueBySwitch` for the last switch in the URL.
 */
export function findUrlSwitchValue<Value>(
  url: string,
  valueBySwitch: Readonly<Record<string, Value>>,
): Value | undefined {
  const words = url.toLowerCase().split(/[&?#]/)
  const lastSwitch = words.filter(word => Object.hasOwn(valueBySwitch, word)).at(-1)
  return lastSwitch === undefined ? undefined : valueBySwitch[lastSwitch]
}
