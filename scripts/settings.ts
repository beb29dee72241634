import { readFile } from 'node:fs/promises'
import type { AppSettings } from '../src/tools/app-settings'
import type { Settings } from '../src/tools/settings'

/** What an operator's file may hold: any of the scripts' settings, and what no script carries. */
export interface HostSettings extends Partial<Settings> {
  /** The sites that may show our pages in frames: only they get at the shopper's login. */
  embeddingOrigins: readonly string[]
  phoneApp?: Partial<AppSettings>
  /** From where the scripts of other makers load more in the phone app, as "https://*.maps.example". */
  phoneAppHosts?: readonly string[]
}

/** From the file that SETTINGS names. */
export async function readSettings(): Promise<HostSettings> {
  const { SETTINGS } = process.env
  const given = SETTINGS ? JSON.parse(await readFile(SETTINGS, 'utf8')) : {}
  return { embeddingOrigins: ['http://127.0.0.1:3000'], ...given }
}
