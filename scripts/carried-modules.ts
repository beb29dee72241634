import { readFile } from 'node:fs/promises'
import path from 'node:path'
import type { Plugin } from 'vite'
import { type Carrier, PAGES, SCRIPTS, type ServedScript } from '../src/pages/served'
import { sharedModules } from './shared-modules'

/*
 * Has each page load a shared module only once. Two scripts carry the shared modules: `page-start` (the
 * "header") has those that all frames need, and `libraries` (the "library") those that all pages with
 * screens need, too. In all other scripts the build replaces imports of these modules by reads from a
 * global. A module that only some pages need stays in the scripts of these pages.
 */

/** Packages that are shared like our own modules. */
const CARRIED_PACKAGES: Record<string, Carrier> = {
  preact: 'library',
  'preact/jsx-runtime': 'library',
}
const PUBLISHER = 'publish-carried-modules'

/** A script's import of one name (`name`) from a shared module (`key`), which `carrier` contains. */
interface CarriedImport {
  script: string
  carrier: Carrier
  key: string
  name: string
}

/** Records what the other scripts import from the two carriers, which then publish only these names. */
export class CarriedModules {
  private readonly imports: CarriedImport[] = []

  /** Finds the modules that the two carriers can contain. */
  static async find(source: string) {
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

  /** Creates a plug-in that replaces a script's imports of shared modules by reads from the global. */
  readerPlugin(source: string, { name: script, reads = [] }: ServedScript): Plugin {
    const carrierOf = (key: string) => {
      if (this.inHeader.has(key)) return 'header'
      return this.inLibrary.has(key) ? 'library' : undefined
    }
    const recordImports = async (
      key: string,
      carrier: Carrier | undefined,
      id: string,
      importer: string,
    ) => {
      if (!carrier || !reads.includes(carrier)) return null
      for (const name of importedNames(await readFile(importer, 'utf8'), id))
        this.imports.push({ script, carrier, key, name })
      return { id: key, external: true }
    }
    return {
      name: 'read-carried-modules',
      enforce: 'pre',
      async resolveId(id, importer) {
        if (!importer) return null
        if (id in CARRIED_PACKAGES) return recordImports(id, CARRIED_PACKAGES[id], id, importer)
        if (!id.startsWith('.')) return null
        const module = await this.resolve(id, importer, { skipSelf: true })
        if (!module) return null
        const key = path.relative(source, module.id).replace(/\.tsx?$/, '')
        return recordImports(key, carrierOf(key), id, importer)
      },
    }
  }

  /**
   * Creates a plug-in that writes the entry module of a carrier. This module runs the carrier's own code and
   * puts the shared modules into the global.
   */
  publisherPlugin(source: string, entry: string, { name, carries }: ServedScript): Plugin {
    const readers = onSamePages(name)
    const names = new Map<string, Set<string>>()
    for (const { script, carrier, key, name } of this.imports)
      if (carrier === carries && readers.has(script))
        names.set(key, (names.get(key) ?? new Set()).add(name))
    // Sorted, because scripts are bundled in any order, and the same sources must give the same build.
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
          // If a window runs this script twice, the modules of the first copy stay in use.
          `...modules })`,
        ].join('\n')
      },
    }
  }

  static readonly entry = PUBLISHER
}

/** All scripts that are on a page together with this one. */
function onSamePages(name: string): ReadonlySet<string> {
  const pages = PAGES.map(({ head, loads = [] }) => [...head, 'scripts/page-loader', ...loads])
  return new Set(pages.filter(scripts => scripts.includes(name)).flat())
}

/** The names that a source file imports from a module. The compiler adds the imports for JSX only later. */
function importedNames(code: string, id: string): string[] {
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
