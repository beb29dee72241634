import { fileURLToPath } from 'node:url'
import { build as bundle, type Plugin, type Rolldown } from 'vite'
import { lightSanitiser } from './light-sanitiser'

export const ROOT = fileURLToPath(new URL('..', import.meta.url))
export const BROWSERS = ['chrome98', 'safari15.4', 'firefox94']
/** Stands in the scripts for the name of their build, which is made from all of them. */
export const BUILD = '~build~'

interface ScriptOptions {
  plugins?: Plugin[]
  define?: Record<string, string>
}

/** One function expression, which has all that it imports or finds it in scripts before it. */
export async function scriptText(entry: string, options?: ScriptOptions) {
  const [{ code, imports }] = await scriptChunks(entry, options)
  if (!imports.length) return `(()=>{${code}})()`
  return `(modules=>{const require=id=>modules[id];${code}})(globalThis.pellmoraModules)`
}

/** What the bundler makes of a script. */
export async function scriptChunks(
  entry: string,
  { plugins = [], define }: ScriptOptions = {},
): Promise<[Rolldown.OutputChunk, ...Rolldown.OutputChunk[]]> {
  const result = await bundle({
    configFile: false,
    root: ROOT,
    logLevel: 'warn',
    define: { 'process.env.NODE_ENV': '"production"', ...define },
    plugins: [lightSanitiser, ...plugins],
    // Whoever builds, journeys too, builds what shoppers get.
    oxc: { jsx: { runtime: 'automatic', importSource: 'preact', development: false } },
    build: {
      write: false,
      target: BROWSERS,
      lib: { entry, formats: ['cjs'] },
      rolldownOptions: {
        input: entry,
        preserveEntrySignatures: false,
        transform: {
          // Safari 15 needs fields as assignments; said as plainly as this, they weigh nothing.
          assumptions: { setPublicClassFields: true },
          typescript: { removeClassFieldsWithoutInitializer: true },
        },
        output: { codeSplitting: false },
      },
    },
  })
  const made = Array.isArray(result) ? result[0] : result
  const [first, ...rest] = made && 'output' in made ? made.output : []
  const chunks = rest.filter(file => file.type === 'chunk')
  if (!first || chunks.length < rest.length) throw new Error(`${entry} gives more than scripts`)
  return [first, ...chunks]
}
