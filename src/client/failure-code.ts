import type { PublicText } from '../tools/public-text'

/**
 * What analytics and the console may learn of a failure: the code of the backend's refusal, like "Refused: 8", or
 * the kind of an error. The backend's message can name the shopper.
 */
export function failureCode(failure: unknown): PublicText {
  const { result, name } = Object(failure)
  return (result === undefined ? (name ?? 'Failed') : `Refused: ${result}`) as PublicText
}
