import { readFile } from 'node:fs/promises'
import type { AppSettings } from '../src/tools/app-settings'
import { type BackendSettings, backendSettings } from '../src/tools/backend-settings'
import { type Settings, settings } from '../src/tools/settings'

export type ScriptSettings = Settings & BackendSettings

/** What an operator's file may hold: any of the scripts' settings, and what no script carries. */
export interface HostSettings extends Partial<ScriptSettings> {
  /** The sites that may show our pages in frames: only they get at the shopper's login. */
  embeddingOrigins: readonly string[]
  phoneApp?: Partial<AppSettings>
  /** From where the scripts of other makers load more in the phone app, as "https://*.maps.example". */
  phoneAppHosts?: readonly string[]
}

/** For trying things out: a host that has this list shows no merchant's shop. */
export const LOCAL_ORIGINS = ['http://127.0.0.1:3000']

/** Those without a built-in value. */
const OTHERS = [
  'embeddingOrigins',
  'phoneApp',
  'phoneAppHosts',
  'fraudScreeningScript',
] satisfies (keyof HostSettings)[]

/** From the file that SETTINGS names. */
export async function readSettings(file = process.env.SETTINGS): Promise<HostSettings> {
  const given = file ? JSON.parse(await readFile(file, 'utf8')) : {}
  const known = Object.keys({ ...settings, ...backendSettings }).concat(OTHERS)
  const unknown = Object.keys(given).filter(name => !known.includes(name))
  // Misspelt, the list of sites would be an empty one, and every shop with it.
  if (unknown.length)
    throw new Error(`${file} sets ${unknown.join(', ')}, of which nothing is known.`)
  return { embeddingOrigins: LOCAL_ORIGINS, ...given }
}

/** What a host that shoppers use still has to say: these lead to this machine, or to nobody. */
export function settingsToReplace(given: HostSettings): string[] {
  return Object.entries({ ...settings, ...backendSettings, ...given })
    .filter(([name]) => !/^(embeddingOrigins|local|staging)/.test(name))
    .filter(([, value]) => /127\.0\.0\.1|\.example\b|-development/.test(JSON.stringify(value)))
    .map(([name]) => name)
}
