import { readFile } from 'node:fs/promises'
import path from 'node:path'
import type { Plugin } from 'vite'
import { type ModuleProvider, PAGES, SCRIPTS, type ServedScript } from '../src/pages/served'
import { findCommonModules } from './common-modules'

/*
 * The build puts modules that many pages need into two scripts, so that no page loads a module twice:
 * - `scripts/page-start` ("header") has what every page in a frame needs;
 * - `scripts/libraries` ("library") has what most of these pages need besides, to draw their screens.
 *
 * Both scripts put their modules into the global `pellmoraModules`. In the scripts that run after them on a
 * page, the build replaces `import { refresh } from '../view/refresh'` by a read from this global. A module
 * that only a few pages need stays in the scripts of these pages.
 */

/** Packages that are shared like our own modules. */
const SHARED_PACKAGES: Record<string, ModuleProvider> = {
  preact: 'library',
  'preact/jsx-runtime': 'library',
}

/** One name that a script imports from a shared module, like `refresh`. */
interface SharedImport {
  script: string
  /** Which of the two scripts contains the module. */
  provider: ModuleProvider
  /** The module's key in the global: its path in `src/`, like "view/refresh", or the name of a package. */
  moduleKey: string
  name: string
}

/** Records which shared modules the pages' scripts import. The global then has only the imported names. */
export class SharedModules {
  /** The id of the module that `createEntryWriter` writes. It is not a file. */
  static readonly ENTRY_ID = 'shared-modules-entry'

  private readonly imports: SharedImport[] = []

  /** Finds the modules in the folder `source` that the two scripts can contain. */
  static async find(source: string) {
    const entriesOf = (scripts: readonly ServedScript[]) =>
      scripts.map(({ entry }) => path.join('pages', path.parse(entry).name))
    const headers = entriesOf(SCRIPTS.filter(({ sharesModulesAs }) => sharesModulesAs === 'header'))
    const libraries = entriesOf(
      SCRIPTS.filter(({ sharesModulesAs }) => sharesModulesAs === 'library'),
    )
    const pageScripts = entriesOf(
      SCRIPTS.filter(({ usesModulesOf }) => usesModulesOf?.includes('library')),
    )
    const ofLibraries = await findCommonModules(source, libraries)
    return new SharedModules(
      await findCommonModules(source, headers),
      new Set([...ofLibraries, ...(await findCommonModules(source, pageScripts))]),
    )
  }

  private constructor(
    private readonly headerModules: ReadonlySet<string>,
    private readonly libraryModules: ReadonlySet<string>,
  ) {}

  /** Creates a plug-in that replaces a script's imports of shared modules by reads from the global. */
  createImportReplacer(source: string, { name: script, usesModulesOf = [] }: ServedScript): Plugin {
    const findProvider = (key: string) => {
      if (this.headerModules.has(key)) return 'header'
      return this.libraryModules.has(key) ? 'library' : undefined
    }
    const recordImports = async (
      moduleKey: string,
      provider: ModuleProvider | undefined,
      id: string,
      importer: string,
    ) => {
      if (!provider || !usesModulesOf.includes(provider)) return null
      for (const name of findImportedNames(await readFile(importer, 'utf8'), id))
        this.imports.push({ script, provider, moduleKey, name })
      return { id: moduleKey, external: true }
    }
    return {
      name: 'replace-shared-imports',
      enforce: 'pre',
      async resolveId(id, importer) {
        if (!importer) return null
        if (id in SHARED_PACKAGES) return recordImports(id, SHARED_PACKAGES[id], id, importer)
        if (!id.startsWith('.')) return null
        const module = await this.resolve(id, importer, { skipSelf: true })
        if (!module) return null
        const key = path.relative(source, module.id).replace(/\.tsx?$/, '')
        return recordImports(key, findProvider(key), id, importer)
      },
    }
  }

  /**
   * Creates a plug-in that writes the first module of `page-start` or `libraries`. This module runs the
   * script's own code in the file `entry`, and puts the shared modules into the global.
   */
  createEntryWriter(
    source: string,
    entry: string,
    { name, sharesModulesAs }: ServedScript,
  ): Plugin {
    const laterScripts = findScriptsOnSamePages(name)
    const namesByModule = new Map<string, Set<string>>()
    for (const { script, provider, moduleKey, name } of this.imports)
      if (provider === sharesModulesAs && laterScripts.has(script))
        namesByModule.set(moduleKey, (namesByModule.get(moduleKey) ?? new Set()).add(name))
    // Sorted, because scripts are bundled in any order, and the same sources must give the same build.
    const modules = [...namesByModule]
      .sort()
      .map(([key, names]) => [key, [...names].sort()] as const)
    // Rollup's convention for modules that are no files: other plug-ins leave an id with \0 alone.
    const resolvedId = `\0${SharedModules.ENTRY_ID}`
    return {
      name: 'write-shared-modules-entry',
      resolveId: id => (id === SharedModules.ENTRY_ID ? resolvedId : null),
      load(id) {
        if (id !== resolvedId) return null
        const from = (key: string) =>
          JSON.stringify(key in SHARED_PACKAGES ? key : path.join(source, key))
        return [
          `import ${JSON.stringify(entry)}`,
          ...modules.map(([key, names], i) => {
            const all = names.map(name => `${name} as ${name}${i}`)
            return `import { ${all} } from ${from(key)}`
          }),
          `const modules = (globalThis.pellmoraModules ??= {})`,
          `Object.assign(modules, {`,
          ...modules.map(([key, names], i) => {
            const all = names.map(name => `${name}: ${name}${i}`)
            return `${JSON.stringify(key)}: { ${all} },`
          }),
          // If a window runs this script twice, the modules of the first copy stay in use.
          `...modules })`,
        ].join('\n')
      },
    }
  }
}

/** Returns the names of all scripts that run on a page together with the script `name`. */
function findScriptsOnSamePages(name: string): ReadonlySet<string> {
  const pages = PAGES.map(({ head, loads = [] }) => [...head, 'scripts/page-loader', ...loads])
  return new Set(pages.filter(scripts => scripts.includes(name)).flat())
}

/**
 * Returns the names that a source file imports from a module. Imports of `preact/jsx-runtime` aren't in the
 * source: the compiler adds them where it finds JSX.
 */
function findImportedNames(code: string, id: string): string[] {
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
