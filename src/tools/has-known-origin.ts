import { originOf } from './origin'

export function hasKnownOrigin(
  origins: readonly string[],
  address: string,
  base?: string,
): boolean {
  const origin = originOf(address, base)
  return origin !== undefined && origins.some(known => originOf(known) === origin)
}
