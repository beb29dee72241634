/** The part of a URL from its first "?" to its end, or just "?" if the URL has no such part. */
export function getQueryAndHash(address: string): string {
  const start = address.indexOf('?')
  return start < 0 ? '?' : address.slice(start)
}

/**
 * A test switch is a word in a URL, like "?pellmora-staging", with which developers choose for example
 * another server. `choices` has a value for each switch. Returns the value for the last switch in the URL. A
 * parameter with a value ("pellmora-staging=1") is no switch.
 */
export function findTestSwitchValue<Choice>(
  address: string,
  choices: Readonly<Record<string, Choice>>,
): Choice | undefined {
  const words = address.toLowerCase().split(/[&?#]/)
  const chosen = words.filter(word => Object.hasOwn(choices, word)).at(-1)
  return chosen === undefined ? undefined : choices[chosen]
}
