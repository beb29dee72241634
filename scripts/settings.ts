import { readFile } from 'node:fs/promises'
import type { AppSettings } from '../src/tools/app-settings'
import { type BackendSettings, backendSettings } from '../src/tools/backend-settings'
import { type Settings, settings } from '../src/tools/settings'

export type BrowserSettings = Settings & BackendSettings

/** The settings in an operator's file: those for our scripts, and some only for the build. */
export interface BuildSettings extends Partial<BrowserSettings> {
  /** The sites that can show our pages in frames, and so use the shopper's login. */
  embeddingOrigins: readonly string[]
  phoneApp?: Partial<AppSettings>
  /**
   * Further hosts from which other companies' scripts load files in the phone app, like
   * "https://*.maps.example".
   */
  phoneAppHosts?: readonly string[]
}

/** For development only. On a widget host with this list, all merchants' shops stay empty. */
export const LOCAL_ORIGINS = ['http://127.0.0.1:3000']

/** The settings that have no built-in value. */
const WITHOUT_DEFAULT = [
  'embeddingOrigins',
  'phoneApp',
  'phoneAppHosts',
  'fraudScreeningScript',
] satisfies (keyof BuildSettings)[]

/** Reads the settings from the file that the environment variable SETTINGS names. */
export async function readSettings(file = process.env.SETTINGS): Promise<BuildSettings> {
  const given = file ? JSON.parse(await readFile(file, 'utf8')) : {}
  const known = Object.keys({ ...settings, ...backendSettings }).concat(WITHOUT_DEFAULT)
  const unknown = Object.keys(given).filter(name => !known.includes(name))
  // If the name of the sites' list were misspelt, the list would be missing, and all shops stay empty.
  if (unknown.length)
    throw new Error(`${file} sets ${unknown.join(', ')}, of which nothing is known.`)
  return { embeddingOrigins: LOCAL_ORIGINS, ...given }
}

/** Finds settings that only work in development: their addresses lead to this machine or don't exist. */
export function settingsToReplace(given: BuildSettings): string[] {
  return Object.entries({ ...settings, ...backendSettings, ...given })
    .filter(([name]) => !/^(embeddingOrigins|local|staging)/.test(name))
    .filter(([, value]) => /127\.0\.0\.1|\.example\b|-development/.test(JSON.stringify(value)))
    .map(([name]) => name)
}
