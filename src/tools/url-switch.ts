/** The end of a URL, from its first "?" on. If the URL has no "?", just "?". */
export function getQueryAndHash(address: string): string {
  const start = address.indexOf('?')
  return start < 0 ? '?' : address.slice(start)
}

/**
 * A test switch is a word in a URL, like "?pellmora-staging", with which developers choose for example another
 * server. `valueBySwitch` has a value for each switch. Returns the value for the last switch in the URL. A
 * parameter with a value ("pellmora-staging=1") is no switch.
 */
export function findUrlSwitchValue<Value>(
  address: string,
  valueBySwitch: Readonly<Record<string, Value>>,
): Value | undefined {
  const words = address.toLowerCase().split(/[&?#]/)
  const lastSwitch = words.filter(word => Object.hasOwn(valueBySwitch, word)).at(-1)
  return lastSwitch === undefined ? undefined : valueBySwitch[lastSwitch]
}
