import { textOf } from './text-of'

/**
 * Backend keys and names as captions. With `camelcase` every word of a key counts:
 * "basic_category" is "Basic Category".
 */
export function capitalize(text: unknown, camelcase = false): string {
  const given = textOf(text)
  return camelcase ? given.split(/[\s_]/).map(capitalizeWord).join(' ') : capitalizeWord(given)
}

export function titleCase(text: unknown): string {
  return textOf(text).split(' ').map(capitalizeWord).join(' ')
}

function capitalizeWord(word: string) {
  return word === 'sku' ? 'SKU' : word.slice(0, 1).toUpperCase() + word.slice(1).toLowerCase()
}
