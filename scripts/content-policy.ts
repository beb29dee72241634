import { originOf } from '../src/tools/origin'
import type { BrowserSettings } from './settings'

/** The settings with a URL from which the phone app loads a file, or to which it sends requests. */
const URL_SETTINGS = [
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
 * Creates the phone app's content security policy. A store's configuration can contain the address of any
 * script, but the app only runs scripts from the hosts in our settings and from `otherHosts`. Pictures and
 * videos can come from anywhere, because stores have their own hosts for them. `file:` is for the files that
 * are installed with the app.
 */
export function createContentPolicy(
  settings: BrowserSettings,
  otherHosts: readonly string[],
): string {
  const ownOrigins = URL_SETTINGS.map(name => originOf(settings[name] ?? ''))
  const hosts = new Set([...ownOrigins, ...settings.scriptHosts, ...otherHosts].filter(Boolean))
  return [
    `default-src 'self' 'unsafe-inline' data: blob: file: ${[...hosts].join(' ')}`,
    "style-src 'self' 'unsafe-inline' data:",
    'img-src * data: blob: file:',
    'media-src * data: blob: file:',
  ].join('; ')
}
