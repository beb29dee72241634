import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { build as bundle, type Plugin, type Rolldown } from 'vite'

export const ROOT = fileURLToPath(new URL('..', import.meta.url))
/** The oldest browsers in which the scripts have to run. */
export const OLDEST_BROWSERS = ['chrome98', 'safari15.4', 'firefox94']
/** Replaced in the scripts by the name of their build, which is known only after all are bundled. */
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
 * script", which the browser loads when the `import()` runs. Each file is one function that runs at once.
 * Returns the files' names and texts.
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
    // Turns `import()` into a call of the function `require`, which `withSharedModules` defines.
    dynamicImportInCjs: false,
  })
  return chunks.map(chunk => {
    const sharesNothing = chunks.length === 1 && !chunk.imports.length
    const text = sharesNothing ? `(()=>{${chunk.code}})()` : wrapScript(chunk, chunks)
    return [path.join(chunk.isEntry ? dir : 'scripts', chunk.fileName), text] as const
  })
}

/** Runs the bundler. The first chunk is the script itself, the others are its late scripts. */
export async function runBundler(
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
    // Tests would otherwise bundle Preact's development version, and not what shoppers get.
    oxc: { jsx: { runtime: 'automatic', importSource: 'preact', development: false } },
    build: {
      write: false,
      target: OLDEST_BROWSERS,
      lib: { entry, formats: ['cjs'] },
      rolldownOptions: {
        input: entry,
        preserveEntrySignatures: false,
        // Two warnings that don't help here. A module can be in one page's script and be a late script of
        // another page. The times of our plug-ins mean nothing while all scripts are bundled at once.
        checks: { ineffectiveDynamicImport: false, bundlerTimings: false },
        transform: {
          // For Safari 15, the bundler moves class fields into the constructor. With these two options it
          // writes them as `this.x = …`, without a helper function, and leaves out fields without a value.
          assumptions: { setPublicClassFields: true },
          typescript: { removeClassFieldsWithoutInitializer: true },
        },
        // Classes as declarations are shorter than Vite's usual `var x = class`.
        output: { topLevelVar: false, ...output },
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
 * Wraps a script's code in a function. Through the global `pellmoraModules`, it shares modules with the other
 * scripts of the window:
 *
 *     pellmoraModules = {
 *       'view/refresh': {…},               // a module of an earlier script on the page
 *       'name of the build': {
 *         './cart-order-screens.js': {…},  // the exports of a late script
 *       },
 *     }
 *
 * The script's imports are calls of `require`. For "view/refresh" this function returns the first of these
 * entries, for "./cart-order-screens.js" the second. If a late script hasn't run yet, `require` loads it
 * (`src/tools/late-scripts.ts`).
 */
function wrapScript(chunk: Rolldown.OutputChunk, chunks: Rolldown.OutputChunk[]): string {
  const { code, fileName, isEntry, imports } = chunk
  const needs = findImportDependencies(chunk, chunks)
  const assignNeeds = Object.keys(needs).length
    ? `Object.assign(parts.needs??={},${JSON.stringify(needs)});`
    : ''
  // A page's script can't load other files before it runs. So the chunks that it imports statically are
  // copied into it.
  const included = chunks.filter(({ fileName }) => isEntry && imports.includes(fileName))
  return `(modules=>{
const parts=modules["${BUILD_PLACEHOLDER}"]??={},exports={},require=id=>modules[id]??parts[id]??parts.load(id);${assignNeeds}
${included.map(part => `${wrapScript(part, chunks)};`).join('')}${code}
parts["./${fileName}"]??=exports})(globalThis.pellmoraModules??={})`
}

/**
 * Finds the late scripts that need code from other files. Returns for each of them all files to load, in the
 * order in which they must run.
 */
function findImportDependencies(chunk: Rolldown.OutputChunk, chunks: Rolldown.OutputChunk[]) {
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
