import { readFile } from 'node:fs/promises'
import path from 'node:path'
import type { Plugin } from 'vite'
import { type Carrier, PAGES, SCRIPTS, type ServedScript } from '../src/pages/served'
import { sharedModules } from './shared-modules'

/**
 * A window holds each module once: page-start carries what every frame starts with, the library
 * script what each of the scripts that read it needs besides, and those have both from one global
 * instead of their imports. So no page loads what only another one has a use for.
 */
const CARRIED_PACKAGES: Record<string, Carrier> = {
  preact: 'library',
  'preact/jsx-runtime': 'library',
}
const PUBLISHER = 'publish-carried-modules'

/** Something that a script reads of a module, and from which of the scripts before it. */
interface Read {
  script: string
  carrier: Carrier
  key: string
  name: string
}

/** What the scripts built so far read from each carrier: nothing else has to be published. */
export class CarriedModules {
  private readonly read: Read[] = []

  /** What the two may carry. */
  static async shared(source: string) {
    const entriesOf = (scripts: readonly ServedScript[]) =>
      scripts.map(({ entry }) => path.join('pages', path.parse(entry).name))
    const headers = entriesOf(SCRIPTS.filter(({ carries }) => carries === 'header'))
    const libraries = entriesOf(SCRIPTS.filter(({ carries }) => carries === 'library'))
    const readers = entriesOf(SCRIPTS.filter(({ reads }) => reads?.includes('library')))
    const needed = await sharedModules(source, libraries)
    return new CarriedModules(
      await sharedModules(source, headers),
      new Set([...needed, ...(await sharedModules(source, readers))]),
    )
  }

  private constructor(
    private readonly inHeader: ReadonlySet<string>,
    private readonly inLibrary: ReadonlySet<string>,
  ) {}

  /** Turns imports of carried modules into reads of the global. */
  reader(source: string, { name: script, reads = [] }: ServedScript): Plugin {
    const carrierOf = (key: string) => {
      if (this.inHeader.has(key)) return 'header'
      return this.inLibrary.has(key) ? 'library' : undefined
    }
    const note = async (
      key: string,
      carrier: Carrier | undefined,
      id: string,
      importer: string,
    ) => {
      if (!carrier || !reads.includes(carrier)) return null
      for (const name of namesIn(await readFile(importer, 'utf8'), id))
        this.read.push({ script, carrier, key, name })
      return { id: key, external: true }
    }
    return {
      name: 'read-carried-modules',
      enforce: 'pre',
      async resolveId(id, importer) {
        if (!importer) return null
        if (id in CARRIED_PACKAGES) return note(id, CARRIED_PACKAGES[id], id, importer)
        if (!id.startsWith('.')) return null
        const module = await this.resolve(id, importer, { skipSelf: true })
        if (!module) return null
        const key = path.relative(source, module.id).replace(/\.tsx?$/, '')
        return note(key, carrierOf(key), id, importer)
      },
    }
  }

  /** The entry of a carrier: its own start, and the modules that others read from it. */
  publisher(source: string, entry: string, { name, carries }: ServedScript): Plugin {
    const readers = beside(name)
    const names = new Map<string, Set<string>>()
    for (const { script, carrier, key, name } of this.read)
      if (carrier === carries && readers.has(script))
        names.set(key, (names.get(key) ?? new Set()).add(name))
    // In whatever order the scripts were read, the same sources make the same build.
    const read = [...names].sort().map(([key, names]) => [key, [...names].sort()] as const)
    return {
      name: PUBLISHER,
      resolveId: id => (id === PUBLISHER ? `\0${PUBLISHER}` : null),
      load(id) {
        if (id !== `\0${PUBLISHER}`) return null
        const from = (key: string) =>
          JSON.stringify(key in CARRIED_PACKAGES ? key : path.join(source, key))
        return [
          `import ${JSON.stringify(entry)}`,
          ...read.map(([key, names], i) => {
            const all = names.map(name => `${name} as ${name}${i}`)
            return `import { ${all} } from ${from(key)}`
          }),
          `const modules = (globalThis.pellmoraModules ??= {})`,
          `Object.assign(modules, {`,
          ...read.map(([key, names], i) => {
            const all = names.map(name => `${name}: ${name}${i}`)
            return `${JSON.stringify(key)}: { ${all} },`
          }),
          // A second copy of this script in a window leaves the first one's modules in use.
          `...modules })`,
        ].join('\n')
      },
    }
  }

  static readonly entry = PUBLISHER
}

/** The scripts that stand in any page with this one. */
function beside(name: string): ReadonlySet<string> {
  const pages = PAGES.map(({ head, loads = [] }) => [...head, 'scripts/page-loader', ...loads])
  return new Set(pages.filter(scripts => scripts.includes(name)).flat())
}

/** What a source imports from another one by name. JSX is not there until it is compiled. */
function namesIn(code: string, id: string): string[] {
  if (id === 'preact/jsx-runtime') return ['jsx', 'jsxs', 'Fragment']
  if (code.includes(` * as `) && new RegExp(`\\* as \\w+ from '${id}'`).test(code))
    throw new Error(
      `Import what you need of ${id} by name: the script that carries it has no more.`,
    )
  const lists = code.matchAll(/^(?:import|export) \{([^}]*)\} from '([^']*)'/gm)
  return [...lists]
    .filter(([, , from]) => from === id)
    .flatMap(([, names = '']) => names.split(','))
    .map(name => name.trim())
    .filter(name => name && !name.startsWith('type '))
    .map(name => name.replace(/ as .*/, ''))
}
