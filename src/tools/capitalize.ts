/**
 * Backend keys and names as captions. With `camelcase` every word of a key counts:
 * "basic_category" is "Basic Category". What is not a text shows nothing.
 */
export function capitalize(text: unknown, camelcase = false): string | undefined {
  if (typeof text !== 'string') return undefined
  return camelcase ? text.split(/[\s_]/).map(capitalizeWord).join(' ') : capitalizeWord(text)
}

export function titleCase(text: unknown): string | undefined {
  if (typeof text !== 'string' && typeof text !== 'number') return undefined
  return String(text).split(' ').map(capitalizeWord).join(' ')
}

function capitalizeWord(word: string) {
  return word === 'sku' ? 'SKU' : word.slice(0, 1).toUpperCase() + word.slice(1).toLowerCase()
}
