import path from 'node:path'
import type { Plugin } from 'vite'
import { type Carrier, SCRIPTS, type ServedScript } from '../src/pages/served'
import { neededModules, sharedModules } from './shared-modules'

/**
 * A window holds each module once: the header script carries what every frame starts with, the library
 * script what each of the scripts that read it needs besides, and those have both from one global
 * instead of their imports. So no page loads what only another one has a use for.
 */
const CARRIED_PACKAGES: Record<string, Carrier> = {
  preact: 'library',
  'preact/jsx-runtime': 'library',
}
const PUBLISHER = 'publish-carried-modules'

/** What the scripts built so far read from each carrier: nothing else has to be published. */
export class CarriedModules {
  private readonly read = { header: new Set<string>(), library: new Set<string>() }

  /** What the two may carry. */
  static async shared(source: string) {
    const entriesOf = (scripts: readonly ServedScript[]) =>
      scripts.map(({ entry }) => path.join('pages', path.parse(entry).name))
    const [header = ''] = entriesOf(SCRIPTS.filter(({ carries }) => carries === 'header'))
    const readers = entriesOf(SCRIPTS.filter(({ reads }) => reads?.includes('library')))
    return new CarriedModules(
      await neededModules(source, header),
      await sharedModules(source, readers),
    )
  }

  private constructor(
    private readonly inHeader: ReadonlySet<string>,
    private readonly inLibrary: ReadonlySet<string>,
  ) {}

  /** Turns imports of carried modules into reads of the global. */
  reader(source: string, reads: readonly Carrier[]): Plugin {
    const carrierOf = (key: string) => {
      if (this.inHeader.has(key)) return 'header'
      return this.inLibrary.has(key) ? 'library' : undefined
    }
    const note = (key: string, carrier: Carrier | undefined) => {
      if (!carrier || !reads.includes(carrier)) return null
      this.read[carrier].add(key)
      return { id: key, external: true }
    }
    return {
      name: 'read-carried-modules',
      enforce: 'pre',
      async resolveId(id, importer) {
        if (!importer) return null
        if (id in CARRIED_PACKAGES) return note(id, CARRIED_PACKAGES[id])
        if (!id.startsWith('.')) return null
        const module = await this.resolve(id, importer, { skipSelf: true })
        if (!module) return null
        const key = path.relative(source, module.id).replace(/\.tsx?$/, '')
        return note(key, carrierOf(key))
      },
    }
  }

  /** The entry of a carrier: its own start, and the modules that others read from it. */
  publisher(source: string, entry: string, carrier: Carrier): Plugin {
    const keys = [...this.read[carrier]].sort()
    return {
      name: PUBLISHER,
      resolveId: id => (id === PUBLISHER ? `\0${PUBLISHER}` : null),
      load(id) {
        if (id !== `\0${PUBLISHER}`) return null
        const from = (key: string) =>
          JSON.stringify(key in CARRIED_PACKAGES ? key : path.join(source, key))
        return [
          `import ${JSON.stringify(entry)}`,
          ...keys.map((key, i) => `import * as m${i} from ${from(key)}`),
          `const modules = (globalThis.pellmoraModules ??= {})`,
          // A second copy of this script in a window leaves the first one's modules in use.
          ...keys.map((key, i) => `modules[${JSON.stringify(key)}] ??= m${i}`),
        ].join('\n')
      },
    }
  }

  static readonly entry = PUBLISHER
}
