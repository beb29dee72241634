import { readFile } from 'node:fs/promises'
import path from 'node:path'
import { findImports } from './lint-rooms'

/**
 * Returns the modules that every one of the `entries` loads when it starts, as paths in the folder `source`,
 * like "view/redraw".
 */
export async function findCommonModules(source: string, entries: readonly string[]) {
  const [first = new Set<string>(), ...others] = await Promise.all(
    entries.map(entry => findNeededModules(source, entry)),
  )
  return new Set([...first].filter(key => others.every(needed => needed.has(key))))
}

/** Returns the module `entry` and all modules that it imports, directly or through others. */
async function findNeededModules(source: string, entry: string, keys = new Set<string>()) {
  if (keys.has(entry)) return keys
  keys.add(entry)
  const code = await readSource(path.join(source, entry))
  // Imports of types and calls of `import()` don't count, because a script can start without them.
  const imports = findImports(code.replace(/^import type [^']*'[^']*'|\bimport\([^)]*\)/gm, ''))
  for (const imported of imports)
    await findNeededModules(source, path.join(entry, '..', imported), keys)
  return keys
}

function readSource(file: string): Promise<string> {
  return readFile(`${file}.ts`, 'utf8').catch(() => readFile(`${file}.tsx`, 'utf8'))
}
