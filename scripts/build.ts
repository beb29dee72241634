/*
 * Collects the scripts, style sheets and pages of `dist/` in one map from file name to content,
 * and touches the folder only at the end. The scripts and sheets are bundled first; from them
 * comes the name of the build, which then replaces the placeholder in them. After that follow the
 * build comments, the copies under other names and under `builds/`, and the pages. Other scripts
 * can call `build` with their own settings; when run directly, this module reads the settings
 * itself and reports the result.
 */
import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { cp, mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { build as bundle } from 'vite'
import { createColorSheet } from '../src/bridge/colors/color-scheme-sheet'
import { DEFAULT_COLORS } from '../src/bridge/colors/default-colors'
import {
  PAGES,
  SCRIPTS,
  type ServedScript,
  type ServedSheet,
  SHEETS,
  type SharedScript,
} from '../src/pages/served'
import { appSettings } from '../src/tools/app-settings'
import { backendSettings } from '../src/tools/backend-settings'
import { basicSettings } from '../src/tools/basic-settings'
import { settings as builtIn } from '../src/tools/settings'
import { BUILD_PLACEHOLDER, bundleWithDynamicImports, OLDEST_BROWSERS, ROOT } from './bundle-script'
import { createContentPolicy } from './content-policy'
import { createPageDocument } from './page-document'
import { SCOPING_OPTIONS } from './scoped-styles'
import {
  type BuildSettings,
  findSettingsUnfitForProduction,
  LOCAL_ORIGINS,
  readSettings,
} from './settings'
import { SharedModules } from './shared-modules'
import { reportSiteList, writeSiteList } from './sites'

const SOURCE = path.join(ROOT, 'src')
const FONTS_AND_PICTURES = path.join(SOURCE, 'styles/files')
/** Built last and in this order: a shared script contains only what the scripts built earlier import. */
const SHARED_SCRIPTS: readonly string[] = [
  'scripts/libraries',
  'scripts/page-start',
] satisfies SharedScript[]

/** Builds `dist/`, the folder with all our pages and scripts, from the tables in `src/pages/served.ts`. */
export async function build(chosenSettings: BuildSettings) {
  // What stays in `browserSettings` is compiled into the scripts. `phoneApp` goes only into the
  // app's settings, `embeddingOrigins` into the site list, and `phoneAppHosts` into the content
  // policy.
  const { embeddingOrigins, phoneApp, phoneAppHosts = [], ...browserSettings } = chosenSettings
  // Later spreads win: a chosen setting replaces one from `backendSettings`, which replaces a
  // built-in one.
  const settings = { ...builtIn, ...backendSettings, ...browserSettings }
  const settingsWhere = (isIncluded: (name: string) => boolean) =>
    JSON.stringify(
      Object.fromEntries(Object.entries(settings).filter(([name]) => isIncluded(name))),
    )
  // The bundler puts these JSON texts in place of the names on the left. A setting that is in
  // neither `backendSettings` nor `basicSettings` goes into `__PELLMORA_SETTINGS__`, so none is
  // left out.
  const define = {
    __PELLMORA_BUILD__: JSON.stringify(BUILD_PLACEHOLDER),
    __PELLMORA_BACKEND_SETTINGS__: settingsWhere(name => name in backendSettings),
    __PELLMORA_BASIC_SETTINGS__: settingsWhere(name => name in basicSettings),
    __PELLMORA_SETTINGS__: settingsWhere(
      name => !(name in backendSettings || name in basicSettings),
    ),
    __PELLMORA_APP_SETTINGS__: JSON.stringify({ ...appSettings, ...phoneApp }),
  }
  const sharedModules = await SharedModules.find(SOURCE)
  const files = new Map<string, string | Uint8Array>()

  const addScript = async (script: ServedScript) => {
    const entry = path.join(SOURCE, 'pages', script.entry)
    const plugins = [sharedModules.createImportReplacer(SOURCE, script)]
    const isShared = SHARED_SCRIPTS.includes(script.name)
    // A shared script starts from a generated module instead of its own entry, which is handed to
    // the plugin.
    if (isShared) plugins.push(sharedModules.createModuleSharingPlugin(SOURCE, entry, script))
    const start = isShared ? SharedModules.GENERATED_MODULE_ID : entry
    const scripts = await bundleWithDynamicImports(script.name, start, { plugins, define })
    for (const [file, code] of scripts) files.set(file, code)
  }
  // These scripts can be built at the same time. The shared ones have to wait for all of them, and
  // then for each other, because their content depends on what earlier scripts import.
  await Promise.all(SCRIPTS.filter(({ name }) => !SHARED_SCRIPTS.includes(name)).map(addScript))
  for (const name of SHARED_SCRIPTS) await addScript(SCRIPTS.find(script => script.name === name)!)

  await Promise.all(
    SHEETS.map(async sheet => files.set(`${sheet.name}.css`, await bundleSheet(sheet))),
  )
  // The name is made while the files still contain the placeholder, since a hash can't cover its
  // own value. The build comment is added only later, because its time would give every build a
  // new name.
  const name = createBuildName(files)
  const buildComment = await createBuildComment()
  for (const [file, content] of files)
    if (typeof content === 'string') files.set(file, content.replaceAll(BUILD_PLACEHOLDER, name))
  for (const script of SCRIPTS) {
    const code = files.get(`${script.name}.js`)!
    const text = script.hasBuildComment ? `${buildComment}\n${code}` : code
    files.set(`${script.name}.js`, text)
    for (const other of script.otherNames ?? []) files.set(`${other}.js`, text)
  }
  for (const { name, otherNames = [] } of SHEETS)
    for (const other of otherNames) files.set(`${other}.css`, files.get(`${name}.css`)!)
  // Browsers keep files for hours. So that our pages never get scripts of an older build, they load these
  // copies from a folder that has the name of this build.
  const folder = `builds/${name}`
  // The spread makes a fixed list first. A loop over the map itself would also reach the entries
  // added here, and never end.
  for (const [file, content] of [...files]) files.set(`${folder}/${file}`, content)
  const info = {
    folder,
    contentPolicy: createContentPolicy(settings, phoneAppHosts),
    backendUrl: settings.productionApiHost,
    fraudScreeningScript: settings.fraudScreeningScript,
  }
  // Pages come after the copies, so they get none under `builds/`, and `createPageDocument`
  // receives a map that already holds all scripts and sheets.
  for (const page of PAGES)
    files.set(`${page.name}/index.html`, createPageDocument(page, files, info))

  const out = path.join(ROOT, 'dist')
  // The old folder is removed only now, so a build that fails in an earlier step leaves it as it
  // was.
  await rm(out, { recursive: true, force: true })
  for (const [name, content] of files) {
    await mkdir(path.dirname(path.join(out, name)), { recursive: true })
    await writeFile(path.join(out, name), content)
  }
  await cp(FONTS_AND_PICTURES, out, { recursive: true })
  await writeSiteList(out, embeddingOrigins)
  return [...files.keys()]
}

/** Builds one style sheet with all its imports. Pictures and fonts stay separate files. */
async function bundleSheet(sheet: ServedSheet) {
  const result = await bundle({
    configFile: false,
    root: ROOT,
    logLevel: 'warn',
    publicDir: FONTS_AND_PICTURES,
    css: { postcss: sheet.isScoped ? SCOPING_OPTIONS : {} },
    build: {
      write: false,
      copyPublicDir: false,
      cssTarget: OLDEST_BROWSERS,
      assetsInlineLimit: 0,
      rolldownOptions: { input: path.join(SOURCE, 'styles', sheet.entry) },
    },
  })
  const output = Array.isArray(result) ? result[0] : result
  // The first CSS file in the output is the result. Default colours are added at its end, after
  // the sheet's own rules.
  for (const file of output && 'output' in output ? output.output : [])
    if (file.type === 'asset' && file.fileName.endsWith('.css'))
      return sheet.hasDefaultColors
        ? `${file.source}${createColorSheet(DEFAULT_COLORS)}`
        : file.source
  throw new Error(`No style sheet came of ${sheet.entry}`)
}

/** Creates the name of a build from its files, so that the same files get the same name on every machine. */
function createBuildName(files: ReadonlyMap<string, string | Uint8Array>) {
  const hash = createHash('sha256')
  // Bundles that are built in parallel enter the map in the order they finish, so without sorting
  // the same files could get different names. File names are hashed too: renaming a file changes
  // the build's name.
  for (const name of [...files.keys()].sort()) hash.update(`${name}\n`).update(files.get(name)!)
  return hash.digest('hex').slice(0, 12)
}

/** The comment at the beginning of a script, by which support recognises the build. Keep its format. */
async function createBuildComment() {
  const { version } = JSON.parse(await readFile(path.join(ROOT, 'package.json'), 'utf8'))
  // The digits of an ISO time are 17. The first 14 reach down to the second, in UTC, and the
  // milliseconds are dropped.
  const time = new Date().toISOString().replace(/\D/g, '').slice(0, 14)
  return `/*! pellmora-standalone-widget - v${version} - (${readCommitId()}) - ${time} */`
}

function readCommitId() {
  try {
    const commit = execFileSync('git', ['rev-parse', '--short=9', 'HEAD'], {
      cwd: ROOT,
      stdio: ['ignore', 'pipe', 'ignore'],
    })
    return commit.toString().trim()
  } catch {
    return '000000000' // a source folder without its history
  }
}

// True only when Node was started with this file, not when another script imports `build`.
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const began = performance.now()
  const settings = await readSettings()
  const files = await build(settings)
  const seconds = ((performance.now() - began) / 1000).toFixed(1)
  console.log(`dist/ holds ${files.length} files, built in ${seconds} s`)
  reportSiteList(settings.embeddingOrigins)
  const developmentSettings = findSettingsUnfitForProduction(settings)
  // This compares the object itself, not its content: the warning is left out only if the settings
  // hold `LOCAL_ORIGINS` itself.
  if (developmentSettings.length && settings.embeddingOrigins !== LOCAL_ORIGINS)
    console.warn(
      `For trying things out only, as nothing else was set: ${developmentSettings.join(', ')}`,
    )
}
