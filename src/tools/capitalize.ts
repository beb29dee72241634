import { textOf } from './text-of'

/**
 * Backend keys and names as captions. With `camelcase` every word of a key counts:
 * "basic_category" is "Basic Category".
 */
export function capitalize(text: unknown, camelcase = false): string {
  const given = textOf(text)
  return camelcase ? given.split(/[\s_]/).map(capitalizeWord).join(' ') : capitalizeWord(given)
}

/** What leans on a name: "d'Alba", "L'Hermitage", "O'Neill". */
const LEANING = /^[dlo]['’](?=\p{L})/iu

/**
 * A name or a title, with a capital for each word. Some say themselves how they are written, like "McDonald"
 * and "d'Yquem", or "VSOP" where not everything is in capitals.
 */
export function titleCase(text: unknown): string {
  const given = textOf(text)
  const isAllCapitals = !/\p{Ll}/u.test(given)
  const isWritten = (word: string) =>
    /\p{Lu}\p{Ll}/u.test(word) || (!isAllCapitals && !/\p{Ll}/u.test(word))
  return given
    .split(' ')
    .map((word, place) => (isWritten(word) ? word : capitalizeName(word, place > 0)))
    .join(' ')
}

function capitalizeName(word: string, isWithin: boolean) {
  const [leaning = ''] = LEANING.exec(word) ?? []
  // It says "of", unless the name begins with it.
  const isOf = isWithin && /^d/i.test(leaning)
  const start = isOf ? leaning.toLowerCase() : leaning.toUpperCase()
  return start + capitalizeWord(word.slice(leaning.length))
}

function capitalizeWord(word: string) {
  return word === 'sku' ? 'SKU' : word.slice(0, 1).toUpperCase() + word.slice(1).toLowerCase()
}
