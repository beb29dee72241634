import { originOf } from '../src/tools/origin'
import type { ScriptSettings } from './settings'

/** Settings that name a host from which a page loads something, or to which it speaks. */
const HOSTS = [
  'productionApiHost',
  'stagingApiHost',
  'localApiHost',
  'productionSocket',
  'stagingSocket',
  'localSocket',
  'googleTagScript',
  'pixelScript',
  'mapsScript',
  'staticMaps',
  'cardClientScript',
  'cardFieldsScript',
  'googleSignInScript',
  'facebookScript',
  'fraudScreeningScript',
] as const satisfies readonly (keyof ScriptSettings)[]

/**
 * From where the phone app may load and run something: a store's configuration can name any address.
 * Pictures and films come from wherever stores keep theirs, and a phone's shell has files of its own.
 */
export function contentPolicy(settings: ScriptSettings, others: readonly string[]): string {
  const known = HOSTS.map(name => originOf(settings[name] ?? ''))
  const hosts = new Set([...known, ...settings.scriptHosts, ...others].filter(Boolean))
  return [
    `default-src 'self' 'unsafe-inline' data: blob: file: ${[...hosts].join(' ')}`,
    "style-src 'self' 'unsafe-inline' data:",
    'img-src * data: blob: file:',
    'media-src * data: blob: file:',
  ].join('; ')
}
