import { mkdir, readdir, rm, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { originOf } from '../src/tools/origin'
import { LOCAL_ORIGINS, readSettings } from './settings'

/**
 * Lists the sites that may show our pages in frames. A frame finds out about the page around it from
 * a small file for that page's host (`src/bridge/embedding.ts`).
 */
export async function listSites(served: string, origins: readonly string[]) {
  const files = new Map<string, string>()
  for (const given of origins) {
    const origin = originOf(given)
    if (!origin) throw new Error(`“${given}” is no site: write it like https://shop.example`)
    const name = `${new URL(origin).hostname}.txt`
    files.set(name, `${files.get(name) ?? ''}${origin}\n`)
  }
  const folder = path.join(served, 'sites')
  await mkdir(folder, { recursive: true })
  for (const [name, text] of files) await writeFile(path.join(folder, name), text)
  // Last: the folder may be in use, and no listed site's file is missing for a moment.
  for (const name of await readdir(folder)) if (!files.has(name)) await rm(path.join(folder, name))
}

/** Says what the list holds to whoever is about to put it on the host. */
export function printListedSites(origins: readonly string[]) {
  if (origins !== LOCAL_ORIGINS) return console.log(`dist/sites/ lists ${origins.length} sites`)
  console.warn(
    'dist/sites/ lists only this machine. Do not upload it: every merchant’s shop would stay empty. SETTINGS=file.json names the sites.',
  )
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const { embeddingOrigins } = await readSettings()
  await listSites('dist', embeddingOrigins)
  printListedSites(embeddingOrigins)
}
