import { appendFile, cp, mkdir, readdir, rm, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { frontPage } from '../stand-ins/site/front/front-page'
import { themeRules } from '../stand-ins/site/front/theme-rules'
import { bundleScript } from './bundle-script'

const SITE = fileURLToPath(new URL('../stand-ins/site', import.meta.url))
const OUT = fileURLToPath(new URL('../dist-site', import.meta.url))

/** The folders with the scripts that pages load. All others have modules for them or for this build. */
const SCRIPT_FOLDERS = ['.', 'widgets', 'routers']

/** Builds the example of a merchant's site: copies its pages, and bundles its scripts for the browser. */
export async function buildExampleSite() {
  const isSource = (name: string) => /\.tsx?$/.test(name)
  const scripts = await Promise.all(
    SCRIPT_FOLDERS.map(async folder => {
      const names = await readdir(path.join(SITE, folder))
      return names.filter(isSource).map(name => path.join(folder, name))
    }),
  )
  const built = await Promise.all(
    scripts.flat().map(async name => ({ name, code: await bundleScript(path.join(SITE, name)) })),
  )
  await rm(OUT, { recursive: true, force: true })
  await mkdir(OUT, { recursive: true })
  await cp(SITE, OUT, { recursive: true, filter: name => !isSource(name) })
  for (const { name, code } of built)
    await writeFile(path.join(OUT, name.replace(/\.tsx?$/, '.js')), code)
  await writeFile(path.join(OUT, 'front/index.html'), frontPage())
  await appendFile(path.join(OUT, 'front/theme.css'), themeRules())
}
