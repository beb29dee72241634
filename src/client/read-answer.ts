import { removeNulls } from '../tools/remove-nulls'

/**
 * Parses an answer of the backend, and removes its nulls. A field that is null means the same as a missing
 * field. Lists may have null entries, and a single null would keep a whole page from being drawn. The field
 * `gaps`, which is added to the answer, tells how many entries were removed.
 */
export function readAnswer(text: string): unknown {
  const answer = JSON.parse(text)
  const gaps = text.includes('null') ? removeNulls(answer) : 0
  return gaps && !Array.isArray(answer) ? { ...answer, gaps } : answer
}
