import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { build as bundle, type Plugin, type Rolldown } from 'vite'

export const ROOT = fileURLToPath(new URL('..', import.meta.url))
export const BROWSERS = ['chrome98', 'safari15.4', 'firefox94']
/** Stands in the scripts for the name of their build, which is made from all of them. */
export const BUILD_PLACEHOLDER = '~build~'

interface ScriptOptions {
  plugins?: Plugin[]
  define?: Record<string, string>
}

/** One function expression with all that it imports. */
export async function bundleScript(entry: string) {
  const [{ code }] = await bundleChunks(entry, {}, { codeSplitting: false })
  return `(()=>{${code}})()`
}

/**
 * A script, and in files of their own the parts of it that come when they are first used: what it has
 * by `import()`. They are function expressions, too.
 */
export async function bundleScriptFiles(name: string, entry: string, options: ScriptOptions) {
  const { dir, base } = path.parse(name)
  const chunks = await bundleChunks(entry, options, {
    entryFileNames: `${base}.js`,
    chunkFileNames: `${base}-[name].js`,
    // What one script has by `import()` may stand in another one that came before it.
    dynamicImportInCjs: false,
  })
  return chunks.map(chunk => {
    const isAlone = chunks.length === 1 && !chunk.imports.length
    const text = isAlone ? `(()=>{${chunk.code}})()` : sharing(chunk, chunks)
    return [path.join(chunk.isEntry ? dir : 'scripts', chunk.fileName), text] as const
  })
}

/** What the bundler makes of a script: the entry first, then its later parts. */
export async function bundleChunks(
  entry: string,
  { plugins = [], define }: ScriptOptions,
  output: Rolldown.OutputOptions = {},
): Promise<[Rolldown.OutputChunk, ...Rolldown.OutputChunk[]]> {
  const result = await bundle({
    configFile: false,
    root: ROOT,
    logLevel: 'warn',
    define: { 'process.env.NODE_ENV': '"production"', ...define },
    plugins,
    // Whoever builds, journeys too, builds what shoppers get.
    oxc: { jsx: { runtime: 'automatic', importSource: 'preact', development: false } },
    build: {
      write: false,
      target: BROWSERS,
      lib: { entry, formats: ['cjs'] },
      rolldownOptions: {
        input: entry,
        preserveEntrySignatures: false,
        // What one page has from its start another one brings later. How long our plug-ins take, with all
        // scripts side by side, says nothing.
        checks: { ineffectiveDynamicImport: false, bundlerTimings: false },
        transform: {
          // Safari 15 needs fields as assignments; said as plainly as this, they weigh nothing.
          assumptions: { setPublicClassFields: true },
          typescript: { removeClassFieldsWithoutInitializer: true },
        },
        output,
      },
    },
  })
  const made = Array.isArray(result) ? result[0] : result
  const [first, ...rest] = made && 'output' in made ? made.output : []
  const chunks = rest.filter(file => file.type === 'chunk')
  if (!first || chunks.length < rest.length) throw new Error(`${entry} gives more than scripts`)
  return [first, ...chunks]
}

/**
 * The global holds what scripts have for each other: those that stand before this one their modules by
 * their paths, and the parts of one script theirs by their files, under the name of their build.
 * `src/tools/late-scripts.ts` brings what is not there yet.
 */
function sharing(chunk: Rolldown.OutputChunk, chunks: Rolldown.OutputChunk[]): string {
  const { code, fileName, isEntry, imports } = chunk
  const needs = needsOf(chunk, chunks)
  const later = Object.keys(needs).length
    ? `Object.assign(parts.needs??={},${JSON.stringify(needs)});`
    : ''
  // Nothing brings files before the script has begun: what that takes of its parts stands in it.
  const first = chunks.filter(({ fileName }) => isEntry && imports.includes(fileName))
  return `(modules=>{
const parts=modules["${BUILD_PLACEHOLDER}"]??={},exports={},require=id=>modules[id]??parts[id]??parts.bring(id);${later}
${first.map(part => `${sharing(part, chunks)};`).join('')}${code}
parts["./${fileName}"]??=exports})(globalThis.pellmoraModules??={})`
}

/** What has to be there before the parts that this one brings, where several have it in common. */
function needsOf(chunk: Rolldown.OutputChunk, chunks: Rolldown.OutputChunk[]) {
  const before = (file: string): string[] => {
    const found = chunks.find(({ fileName, isEntry }) => fileName === file && !isEntry)
    return found ? [...found.imports.flatMap(before), `./${file}`] : []
  }
  const needs = chunk.dynamicImports.map((file): [string, string[]] => [
    `./${file}`,
    [...new Set(before(file))],
  ])
  return Object.fromEntries(needs.filter(([, files]) => files.length > 1))
}
