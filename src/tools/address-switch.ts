/** Where switches stand: from the first "?" to the end, fragment included; "?" when there is none. */
export function queryOf(address: string): string {
  const start = address.indexOf('?')
  return start < 0 ? '?' : address.slice(start)
}

/**
 * What an address chooses by a bare word in it, like "?pellmora-staging". Of several words the last
 * one counts; with a value ("pellmora-staging=1") it is none.
 */
export function findSwitch<Choice>(
  address: string,
  choices: Readonly<Record<string, Choice>>,
): Choice | undefined {
  const words = address.toLowerCase().split(/[&?#]/)
  const chosen = words.filter(word => Object.hasOwn(choices, word)).at(-1)
  return chosen === undefined ? undefined : choices[chosen]
}
