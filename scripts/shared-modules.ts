import { readFile } from 'node:fs/promises'
import path from 'node:path'
import { importsOf } from './lint-rooms'

/** The modules below `source` that each of these scripts needs from its start, by their path. */
export async function sharedModules(source: string, entries: readonly string[]) {
  const [first = new Set<string>(), ...others] = await Promise.all(
    entries.map(entry => neededModules(source, entry)),
  )
  return new Set([...first].filter(key => others.every(needed => needed.has(key))))
}

/** A script's module and all that it imports, be it through others. */
async function neededModules(source: string, entry: string, keys = new Set<string>()) {
  if (keys.has(entry)) return keys
  keys.add(entry)
  const code = await readSource(path.join(source, entry))
  // Types are gone by the time that a script runs, and `import()` waits until something is used.
  const imports = importsOf(code.replace(/^import type [^']*'[^']*'|\bimport\([^)]*\)/gm, ''))
  for (const imported of imports)
    await neededModules(source, path.join(entry, '..', imported), keys)
  return keys
}

function readSource(file: string): Promise<string> {
  return readFile(`${file}.ts`, 'utf8').catch(() => readFile(`${file}.tsx`, 'utf8'))
}
