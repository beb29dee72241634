import { isBlank } from './is-blank'

/**
 * Whether a list or record has only empty values in it, at any depth: `[[]]` and `{ size: { unit: '' } }` are
 * blank. For a text or a number, this is the same as `isBlank`.
 */
export function isObjectBlank(value: unknown): boolean {
  return typeof value === 'object' ? !collectLeaves(value).some(Boolean) : isBlank(value)
}

function collectLeaves(value: unknown): unknown[] {
  return typeof value === 'object' && value !== null
    ? Object.values(value).flatMap(collectLeaves)
    : [value]
}
