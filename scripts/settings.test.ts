/*
 * Writes real JSON files to temporary folders and reads them back through `readSettings`: known
 * names must come back unchanged, an unknown one must be rejected by name.
 */
import { mkdtemp, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, test } from 'vitest'
import { readSettings } from './settings'

async function fileWith(settings: object) {
  const file = path.join(await mkdtemp(path.join(tmpdir(), 'settings-')), 'settings.json')
  await writeFile(file, JSON.stringify(settings))
  return file
}

test('a misspelt setting is refused', async () => {
  const sites = ['https://shop.example']
  // Has its own `embeddingOrigins`; otherwise `readSettings` would add `LOCAL_ORIGINS`, and the
  // result wouldn't equal the file.
  const valid = {
    embeddingOrigins: sites,
    mapsKey: 'ours',
    fraudScreeningScript: 'https://f.example',
  }
  expect(await readSettings(await fileWith(valid))).toEqual(valid)
  const misspelt = readSettings(await fileWith({ embedingOrigins: sites }))
  await expect(misspelt).rejects.toThrow('sets embedingOrigins')
})
