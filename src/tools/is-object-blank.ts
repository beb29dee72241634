import { isBlank } from './is-blank'

/** Like `isBlank`, but also looks into the lists and records within a value: `[[]]` is blank, too. */
export function isObjectBlank(value: unknown): boolean {
  return typeof value === 'object' ? !collectLeaves(value).some(Boolean) : isBlank(value)
}

function collectLeaves(value: unknown): unknown[] {
  return typeof value === 'object' && value !== null
    ? Object.values(value).flatMap(collectLeaves)
    : [value]
}
