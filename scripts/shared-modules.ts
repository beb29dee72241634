import { readFile } from 'node:fs/promises'
import path from 'node:path'
import type { Plugin } from 'vite'
import { PAGES, SCRIPTS, type ServedScript, type SharedScript } from '../src/pages/served'
import { findCommonModules } from './common-modules'

/*
 * The build puts modules that many pages need into two scripts, so that no page loads a module twice:
 * - `scripts/page-start` has what every page in a frame needs;
 * - `scripts/libraries` has what most of these pages need besides, to draw their screens.
 *
 * Both scripts put their modules into the global `pellmoraModules`. In the scripts that run after them on a
 * page, the build replaces `import { redraw } from '../view/redraw'` by a read from this global. A module
 * that only a few pages need stays in the scripts of these pages.
 */

/** Packages that pages share, and the script that contains them. */
const SHARED_PACKAGES: Record<string, SharedScript> = {
  preact: 'scripts/libraries',
  'preact/jsx-runtime': 'scripts/libraries',
}

/** One name that a script imports from a shared module, like `redraw`. */
interface SharedImport {
  importingScript: string
  sharedScript: SharedScript
  /** The module's key in `pellmoraModules`: its path in `src/`, like "view/redraw", or a package's name. */
  moduleKey: string
  name: string
}

/**
 * Records which names the pages' scripts import from shared modules. The two shared scripts contain only
 * these names: the bundler leaves out all code that nobody imports.
 */
export class SharedModules {
  /** The id of the module that `createModuleSharingPlugin` generates. There is no file with this name. */
  static readonly GENERATED_MODULE_ID = 'shared-modules-entry'

  private readonly imports: SharedImport[] = []

  /** Finds the modules in the folder `source` that many pages need. */
  static async find(source: string) {
    const findCommon = (scripts: readonly ServedScript[]) =>
      findCommonModules(
        source,
        scripts.map(({ entry }) => path.join('pages', path.parse(entry).name)),
      )
    const findInScript = (script: SharedScript) =>
      findCommon(SCRIPTS.filter(({ name }) => name === script))
    const screenScripts = SCRIPTS.filter(({ usesModulesOf }) =>
      usesModulesOf?.includes('scripts/libraries'),
    )
    return new SharedModules(
      await findInScript('scripts/page-start'),
      new Set([...(await findInScript('scripts/libraries')), ...(await findCommon(screenScripts))]),
    )
  }

  private constructor(
    private readonly pageStartModules: ReadonlySet<string>,
    private readonly librariesModules: ReadonlySet<string>,
  ) {}

  /**
   * Creates a plug-in that replaces a script's imports of shared modules by reads from `pellmoraModules`.
   * It records the imported names.
   */
  createImportReplacer(source: string, { name: script, usesModulesOf = [] }: ServedScript): Plugin {
    const findSharedScript = (key: string) => {
      if (this.pageStartModules.has(key)) return 'scripts/page-start'
      return this.librariesModules.has(key) ? 'scripts/libraries' : undefined
    }
    const recordImports = async (
      moduleKey: string,
      sharedScript: SharedScript | undefined,
      id: string,
      importer: string,
    ) => {
      if (!sharedScript || !usesModulesOf.includes(sharedScript)) return null
      for (const name of findImportedNames(await readFile(importer, 'utf8'), id))
        this.imports.push({ importingScript: script, sharedScript, moduleKey, name })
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
        return recordImports(key, findSharedScript(key), id, importer)
      },
    }
  }

  /**
   * Creates a plug-in for building one of the two shared scripts. It generates a module that runs the
   * script's first file, `entry`, and puts the shared modules into the global `pellmoraModules`.
   */
  createModuleSharingPlugin(
    source: string,
    entry: string,
    { name: ownScript }: ServedScript,
  ): Plugin {
    const scriptsOnSamePages = findScriptsOnSamePages(ownScript)
    const namesByModule = new Map<string, Set<string>>()
    for (const { importingScript, sharedScript, moduleKey, name } of this.imports)
      if (sharedScript === ownScript && scriptsOnSamePages.has(importingScript))
        namesByModule.set(moduleKey, (namesByModule.get(moduleKey) ?? new Set()).add(name))
    // Sorted, because scripts are bundled in any order, but the same sources must give the same build.
    const modules = [...namesByModule]
      .sort()
      .map(([key, names]) => [key, [...names].sort()] as const)
    // The id of a module without a file begins with \0, so that other plug-ins ignore this module.
    const resolvedId = `\0${SharedModules.GENERATED_MODULE_ID}`
    return {
      name: 'write-shared-modules-entry',
      resolveId: id => (id === SharedModules.GENERATED_MODULE_ID ? resolvedId : null),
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
          // The window's existing modules come last. So they stay in use if the window runs this script a
          // second time.
          `...modules })`,
        ].join('\n')
      },
    }
  }
}

/** Returns the names of all scripts that run on a page together with the script `name`. */
function findScriptsOnSamePages(name: string): ReadonlySet<string> {
  const pages = PAGES.map(({ headScripts, bodyScripts = [] }) => [
    ...headScripts,
    'scripts/page-loader',
    ...bodyScripts,
  ])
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
