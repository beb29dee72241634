import { isBlank } from './is-blank'

/** Like `isBlank`, but a list or record inside counts only for what it holds itself. */
export function isObjectBlank(value: unknown): boolean {
  return typeof value === 'object' ? !leaves(value).some(Boolean) : isBlank(value)
}

function leaves(value: unknown): unknown[] {
  return typeof value === 'object' && value !== null
    ? Object.values(value).flatMap(leaves)
    : [value]
}
