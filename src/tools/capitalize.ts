import { toText } from './to-text'

/**
 * Writes a text from the backend as a caption: "wINE" becomes "Wine". With `camelcase` every word gets a
 * capital: "basic_category" becomes "Basic Category".
 */
export function capitalize(text: unknown, camelcase = false): string {
  const original = toText(text)
  return camelcase
    ? original.split(/[\s_]/).map(capitalizeWord).join(' ')
    : capitalizeWord(original)
}

/** The prefix of names like "d'Alba", "L'Hermitage" and "O'Neill". */
const NAME_PREFIX_PATTERN = /^[dlo]['’](?=\p{L})/iu

/**
 * Writes a name or a title with a capital for each word. Words with a small letter after a capital stay as they
 * are ("McDonald", "d'Yquem"), and so do words in capitals ("VSOP"), unless the whole text is in capitals.
 */
export function titleCase(text: unknown): string {
  const original = toText(text)
  const isAllCapitals = !/\p{Ll}/u.test(original)
  const keepsSpelling = (word: string) =>
    /\p{Lu}\p{Ll}/u.test(word) || (!isAllCapitals && !/\p{Ll}/u.test(word))
  return original
    .split(' ')
    .map((word, index) => (keepsSpelling(word) ? word : capitalizeWordOfName(word, index === 0)))
    .join(' ')
}

function capitalizeWordOfName(word: string, isFirst: boolean) {
  const [prefix = ''] = NAME_PREFIX_PATTERN.exec(word) ?? []
  // "D'Arenberg", but "Barbera d'Alba".
  const isSmall = !isFirst && /^d/i.test(prefix)
  const start = isSmall ? prefix.toLowerCase() : prefix.toUpperCase()
  return start + capitalizeWord(word.slice(prefix.length))
}

function capitalizeWord(word: string) {
  return word === 'sku' ? 'SKU' : word.slice(0, 1).toUpperCase() + word.slice(1).toLowerCase()
}
