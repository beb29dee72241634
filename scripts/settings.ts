import { readFile } from 'node:fs/promises'
import type { AppSettings } from '../src/tools/app-settings'
import { type BackendSettings, backendSettings } from '../src/tools/backend-settings'
import { type Settings, settings } from '../src/tools/settings'

/** The settings that our scripts have in the browser. */
export type BrowserSettings = Settings & BackendSettings

/** The settings of a build, from the file that `SETTINGS=file.json npm run build` names. */
export interface BuildSettings extends Partial<BrowserSettings> {
  /**
   * The sites that may show our pages in frames. List only merchants' sites, because shoppers are signed in
   * on these pages.
   */
  embeddingOrigins: readonly string[]
  phoneApp?: Partial<AppSettings>
  /**
   * Other companies' hosts from which the phone app may load files, like "https://*.maps.example". The hosts
   * of the addresses in our other settings needn't be listed.
   */
  phoneAppHosts?: readonly string[]
}

/** Without settings, only this site may show our pages. Merchants' sites would show empty frames. */
export const LOCAL_ORIGINS = ['http://127.0.0.1:3000']

/** Settings that a file can have besides those in `settings` and `backendSettings`. */
const SETTINGS_WITHOUT_DEFAULT = [
  'embeddingOrigins',
  'phoneApp',
  'phoneAppHosts',
  'fraudScreeningScript',
] satisfies (keyof BuildSettings)[]

/** Reads the settings from the file that the environment variable SETTINGS names. */
export async function readSettings(file = process.env.SETTINGS): Promise<BuildSettings> {
  const fileSettings = file ? JSON.parse(await readFile(file, 'utf8')) : {}
  const known = Object.keys({ ...settings, ...backendSettings }).concat(SETTINGS_WITHOUT_DEFAULT)
  const unknown = Object.keys(fileSettings).filter(name => !known.includes(name))
  // If `embeddingOrigins` were misspelt, for example, no merchant's site could show our pages.
  if (unknown.length)
    throw new Error(`${file} sets ${unknown.join(', ')}, of which nothing is known.`)
  return { embeddingOrigins: LOCAL_ORIGINS, ...fileSettings }
}

/** Finds the names of settings with local or example values, which work only in development. */
export function findSettingsUnfitForProduction(chosenSettings: BuildSettings): string[] {
  return Object.entries({ ...settings, ...backendSettings, ...chosenSettings })
    .filter(([name]) => !/^(embeddingOrigins|local|staging)/.test(name))
    .filter(([, value]) => /127\.0\.0\.1|\.example\b|-development/.test(JSON.stringify(value)))
    .map(([name]) => name)
}
