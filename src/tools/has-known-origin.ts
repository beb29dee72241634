/*
 * A URL without a readable origin matches nothing, even if a listed entry has none either.
 */
import { originOf } from './origin'

export function hasKnownOrigin(origins: readonly string[], url: string, base?: string): boolean {
  const origin = originOf(url, base)
  return origin !== undefined && origins.some(known => originOf(known) === origin)
}
