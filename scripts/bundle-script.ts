import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { build as bundle, type Plugin, type Rolldown } from 'vite'

export const ROOT = fileURLToPath(new URL('..', import.meta.url))
/** The oldest browsers in which the scripts have to run. */
export const OLDEST_BROWSERS = ['chrome98', 'safari15.4', 'firefox94']
/** Stands for the name of the build, which is known only when all scripts are bundled. */
export const BUILD_PLACEHOLDER = '~build~'

interface ScriptOptions {
  plugins?: Plugin[]
  define?: Record<string, string>
}

/** Bundles a script with all its imports into one function that runs at once. */
export async function bundleScript(entry: string) {
  const [{ code }] = await runBundler(entry, {}, { codeSplitting: false })
  return `(()=>{${code}})()`
}

/**
 * Bundles a script. Each module that the script loads with `import()` becomes a file of its own, a "late
 * script", which the browser loads when the `import()` runs. Returns the names and the code of all files.
 */
export async function bundleWithDynamicImports(
  name: string,
  entry: string,
  options: ScriptOptions,
) {
  const { dir, base } = path.parse(name)
  const chunks = await runBundler(entry, options, {
    entryFileNames: `${base}.js`,
    chunkFileNames: `${base}-[name].js`,
    // Turns `import()` into a call of the function `require`, which `wrapScript` defines.
    dynamicImportInCjs: false,
  })
  return chunks.map(chunk => {
    const sharesNothing = chunks.length === 1 && !chunk.imports.length
    const text = sharesNothing ? `(()=>{${chunk.code}})()` : wrapScript(chunk, chunks)
    return [path.join(chunk.isEntry ? dir : 'scripts', chunk.fileName), text] as const
  })
}

/** Returns the bundled code: first that of the script, then that of each module behind an `import()`. */
export async function runBundler(
  entry: string,
  { plugins = [], define }: ScriptOptions,
  output: Rolldown.OutputOptions = {},
): Promise<[Rolldown.OutputChunk, ...Rolldown.OutputChunk[]]> {
  const result = await bundle({
    configFile: false,
    root: ROOT,
    logLevel: 'warn',
    // MooTools replaces `Event` on merchants' pages. `CustomEvent` can do the same.
    define: { 'process.env.NODE_ENV': '"production"', Event: 'CustomEvent', ...define },
    plugins,
    // In tests, JSX would otherwise become larger code for debugging, and not what shoppers get.
    oxc: { jsx: { runtime: 'automatic', importSource: 'preact', development: false } },
    build: {
      write: false,
      target: OLDEST_BROWSERS,
      lib: { entry, formats: ['cjs'] },
      rolldownOptions: {
        input: entry,
        preserveEntrySignatures: false,
        // Turns off three warnings. An `import()` has no effect if the script already contains the module, but
        // other scripts need it. Plug-ins only seem slow, because all scripts are bundled at the same time.
        // React's packages have the directive "use client", which is for servers.
        checks: {
          ineffectiveDynamicImport: false,
          bundlerTimings: false,
          moduleLevelDirective: false,
        },
        transform: {
          // For Safari 15, the bundler moves class fields into the constructor. With these two options it
          // writes public ones as `this.x = …`, without a helper function, and leaves out fields without a value.
          assumptions: { setPublicClassFields: true },
          typescript: { removeClassFieldsWithoutInitializer: true },
        },
        // Large scripts compress a little better with `const` than with Vite's usual `var`.
        output: { topLevelVar: false, generatedCode: { symbols: false }, ...output },
      },
    },
  })
  const bundled = Array.isArray(result) ? result[0] : result
  const [first, ...rest] = bundled && 'output' in bundled ? bundled.output : []
  const chunks = rest.filter(file => file.type === 'chunk')
  if (!first || chunks.length < rest.length) throw new Error(`${entry} gives more than scripts`)
  return [first, ...chunks]
}

/**
 * Wraps a script's code in a function, and defines `require` in it. The bundler has replaced the script's
 * imports by calls of `require`:
 *
 *     require('view/redraw')             // a module that another script has put into `pellmoraModules`
 *     require('./cart-order-screens.js')  // the file of an `import()`, loaded by `src/tools/late-scripts.ts`
 *
 * In the global `pellmoraModules`, the files of each build are in an object of their own, because a merchant's
 * page can run scripts of two builds.
 */
function wrapScript(chunk: Rolldown.OutputChunk, chunks: Rolldown.OutputChunk[]): string {
  const { code, fileName, isEntry, imports } = chunk
  const needs = findFilesOfDynamicImports(chunk, chunks)
  const assignNeeds = Object.keys(needs).length
    ? `Object.assign(parts.needs??={},${JSON.stringify(needs)});`
    : ''
  // Nothing loads further files before an entry script runs. So the chunks that it imports statically are
  // copied into it.
  const included = chunks.filter(({ fileName }) => isEntry && imports.includes(fileName))
  return `(modules=>{
const parts=modules["${BUILD_PLACEHOLDER}"]??={},exports={},require=id=>modules[id]??parts[id]??parts.load(id);${assignNeeds}
${included.map(part => `${wrapScript(part, chunks)};`).join('')}${code}
parts["./${fileName}"]??=exports})(globalThis.pellmoraModules??={})`
}

/** For each `import()` that needs several files, returns these files in the order in which they run. */
function findFilesOfDynamicImports(chunk: Rolldown.OutputChunk, chunks: Rolldown.OutputChunk[]) {
  const filesUpTo = (file: string): string[] => {
    const found = chunks.find(({ fileName, isEntry }) => fileName === file && !isEntry)
    return found ? [...found.imports.flatMap(filesUpTo), `./${file}`] : []
  }
  const needs = chunk.dynamicImports.map((file): [string, string[]] => [
    `./${file}`,
    [...new Set(filesUpTo(file))],
  ])
  return Object.fromEntries(needs.filter(([, files]) => files.length > 1))
}
