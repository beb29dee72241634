/** The part of an address that can hold test switches: from its first "?" to its end. Just "?" if there is none. */
export function getQuery(address: string): string {
  const start = address.indexOf('?')
  return start < 0 ? '?' : address.slice(start)
}

/**
 * Finds the choice for a test switch in an address, like "?pellmora-staging". Of several switches the last
 * one counts. A parameter with a value ("pellmora-staging=1") is no switch.
 */
export function findSwitchChoice<Choice>(
  address: string,
  choices: Readonly<Record<string, Choice>>,
): Choice | undefined {
  const words = address.toLowerCase().split(/[&?#]/)
  const chosen = words.filter(word => Object.hasOwn(choices, word)).at(-1)
  return chosen === undefined ? undefined : choices[chosen]
}
