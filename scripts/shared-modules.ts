import { readFile } from 'node:fs/promises'
import path from 'node:path'
import { importsOf } from './lint-rooms'

/** The modules below `source` that more than one of these scripts needs, by their path. */
export async function sharedModules(source: string, entries: readonly string[]) {
  const needs = await Promise.all(entries.map(entry => neededModules(source, entry)))
  const users = new Map<string, number>()
  for (const key of needs.flatMap(keys => [...keys])) users.set(key, (users.get(key) ?? 0) + 1)
  return new Set([...users.keys()].filter(key => users.get(key)! > 1))
}

/** A script's module and all that it imports, be it through others. */
export async function neededModules(source: string, entry: string, keys = new Set<string>()) {
  if (keys.has(entry)) return keys
  keys.add(entry)
  const code = await readSource(path.join(source, entry))
  // Types are gone by the time that a script runs.
  const imports = importsOf(code.replace(/^import type [^']*'[^']*'/gm, ''))
  for (const imported of imports)
    await neededModules(source, path.join(entry, '..', imported), keys)
  return keys
}

function readSource(file: string): Promise<string> {
  return readFile(`${file}.ts`, 'utf8').catch(() => readFile(`${file}.tsx`, 'utf8'))
}
