import { originOf } from '../src/tools/origin'
import type { BrowserSettings } from './settings'

/** The settings with addresses from which the app loads something, or to which it sends requests. */
const ADDRESS_SETTINGS = [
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
] as const satisfies readonly (keyof BrowserSettings)[]

/**
 * Writes the phone app's content security policy. A store's configuration can contain any address, but the
 * app only runs scripts from these hosts. Pictures and videos can come from anywhere, because stores have
 * their own hosts for them. `file:` is for the files of the native shell.
 */
export function createContentPolicy(settings: BrowserSettings, others: readonly string[]): string {
  const known = ADDRESS_SETTINGS.map(name => originOf(settings[name] ?? ''))
  const hosts = new Set([...known, ...settings.scriptHosts, ...others].filter(Boolean))
  return [
    `default-src 'self' 'unsafe-inline' data: blob: file: ${[...hosts].join(' ')}`,
    "style-src 'self' 'unsafe-inline' data:",
    'img-src * data: blob: file:',
    'media-src * data: blob: file:',
  ].join('; ')
}
