import { removeNulls } from '../tools/remove-nulls'

/**
 * An answer of the backend, as the types of its records say. Any field may be null there, which means the
 * same as a missing one. Lists may have empty entries, of which one alone would keep a whole page from
 * being drawn; how many there were is told in `gaps`.
 */
export function readAnswer(text: string): unknown {
  const answer = JSON.parse(text)
  const gaps = text.includes('null') ? removeNulls(answer) : 0
  return gaps && !Array.isArray(answer) ? { ...answer, gaps } : answer
}
