import { mkdir, readdir, rm, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { originOf } from '../src/tools/origin'
import { LOCAL_ORIGINS, readSettings } from './settings'

/**
 * Writes the list of sites that may show our pages in frames: a small file for each host name, in the folder
 * `sites`. A page in a frame reads only the file for the site around it (`src/bridge/embedding.ts`). Files of
 * sites that are no longer listed are deleted.
 */
export async function writeSiteList(dist: string, origins: readonly string[]) {
  const files = new Map<string, string>()
  for (const address of origins) {
    const origin = originOf(address)
    if (!origin) throw new Error(`“${address}” is no site: write it like https://shop.example`)
    const name = `${new URL(origin).hostname}.txt`
    files.set(name, `${files.get(name) ?? ''}${origin}\n`)
  }
  const folder = path.join(dist, 'sites')
  await mkdir(folder, { recursive: true })
  for (const [name, text] of files) await writeFile(path.join(folder, name), text)
  // Only the files of removed sites are deleted, and not the whole folder: a running server may use it, and
  // all other sites would be blocked for a moment.
  for (const name of await readdir(folder)) if (!files.has(name)) await rm(path.join(folder, name))
}

/** Prints how many sites the list has, or a warning if the list is only for development. */
export function reportSiteList(origins: readonly string[]) {
  if (origins !== LOCAL_ORIGINS) return console.log(`dist/sites/ lists ${origins.length} sites`)
  console.warn(
    'dist/sites/ lists only this machine. Do not upload it: every merchant’s shop would stay empty. SETTINGS=file.json names the sites.',
  )
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const { embeddingOrigins } = await readSettings()
  await writeSiteList('dist', embeddingOrigins)
  reportSiteList(embeddingOrigins)
}
