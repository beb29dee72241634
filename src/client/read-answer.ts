import { removeNulls } from '../tools/remove-nulls'

/**
 * Parses an answer of the backend and removes its nulls, because a single null in a list could keep a whole
 * page from being drawn. The answer's field `gaps` is the number of removed list entries.
 */
export function readAnswer(text: string): unknown {
  const answer = JSON.parse(text)
  const gaps = text.includes('null') ? removeNulls(answer) : 0
  return gaps && !Array.isArray(answer) ? { ...answer, gaps } : answer
}
