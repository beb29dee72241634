import { originOf } from './origin'

/** Whether an address leads to one of these origins. */
export function hasKnownOrigin(
  origins: readonly string[],
  address: string,
  base?: string,
): boolean {
  const origin = originOf(address, base)
  return origin !== undefined && origins.some(known => originOf(known) === origin)
}
