import { cp, mkdir, readdir, rm, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { scriptText } from './build'

const SITE = fileURLToPath(new URL('../stand-ins/site', import.meta.url))
const OUT = fileURLToPath(new URL('../dist-site', import.meta.url))

/** The merchant's site: its pages as they are, its scripts made runnable in a browser. */
export async function buildSite() {
  await rm(OUT, { recursive: true, force: true })
  await mkdir(OUT, { recursive: true })
  const isSource = (name: string) => /\.tsx?$/.test(name)
  // `cp` also asks the filter about folders. They pass as long as their names don't end in `.ts`
  // or `.tsx`.
  await cp(SITE, OUT, { recursive: true, filter: name => !isSource(name) })
  const sources = (await readdir(SITE)).filter(isSource)
  await Promise.all(
    sources.map(async name => {
      const code = await scriptText(path.join(SITE, name))
      await writeFile(path.join(OUT, name.replace(/\.tsx?$/, '.js')), code)
    }),
  )
}
