/*
 * Checks that pages load the styles of the views in their scripts. For each page that lists style
 * sheets, it follows the imports of the scripts to all modules, and the imports of the sheets to
 * all CSS files. A module with a CSS file of the same name beside it needs that file among them,
 * unless `PAGES_NOT_SHOWING_VIEW` names the page for this view.
 */
import { existsSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { expect, test } from 'vitest'
import { findImports } from '../../scripts/lint-rooms'
import { PAGES, SCRIPTS, SHEETS } from '../pages/served'

const SOURCE = fileURLToPath(new URL('..', import.meta.url))

/**
 * For each view, the pages that have the view in their scripts but never show it. These pages may lack the
 * view's style sheet.
 */
const PAGES_NOT_SHOWING_VIEW: Record<string, string> = {
  'account/login-or-register': 'customer_profile',
  'common/cookie-warning': 'store_mobile',
  'common/merchant-logo': 'events',
  'common/share-bar': 'store_mobile',
  'common/shopping-from': 'widget_mobile',
  'pieces/highlight': 'multi_store_picker',
  'pieces/layer':
    'age_verification cookie_warning wine_club chat order_history notifications store_info multi_store_picker',
  'pieces/modal': 'wine_club chat order_history notifications store_info multi_store_picker',
  'pieces/picture': 'store_locator',
  'pieces/popup': 'chat order_history notifications multi_store_picker',
  'pieces/scroll-button': 'store_locator',
  'pieces/slides': 'store_locator',
  'pieces/stars': 'events chat order_history',
  'pieces/widget-header': 'store_info',
  'stores/merchant-card-base': 'multi_store_picker',
}

/**
 * Returns a file and all files that it imports, directly or through others. `getImports` finds the imported
 * paths in a file's code.
 */
function collectImportedFiles(
  file: string,
  getImports: (code: string) => string[],
  files = new Set<string>(),
) {
  // Imports may lack the ending, so "./modal" is also tried as "./modal.ts" and "./modal.tsx". A
  // path without an ending is never accepted as it is, since it could be a folder, which can't be
  // read as a file.
  const found = ['', '.ts', '.tsx']
    .map(ending => file + ending)
    .find(name => /\.\w+$/.test(name) && existsSync(name))
  // Packages aren't found at a path beside the importing file, so the search ends there. It also
  // ends at files already collected. As a file is added before its imports are followed, circular
  // imports can't cause endless recursion.
  if (!found || files.has(found)) return files
  files.add(found)
  for (const imported of getImports(readFileSync(found, 'utf8')))
    collectImportedFiles(path.join(found, '..', imported), getImports, files)
  return files
}

const findModules = (script: string) => {
  const { entry } = SCRIPTS.find(({ name }) => name === script)!
  // Type imports are gone when the code runs, so they don't bring a view into a script. The
  // pattern also matches imports that span several lines.
  const withoutTypes = (code: string) => code.replace(/^import type [^']*'[^']*'/gm, '')
  return [
    ...collectImportedFiles(path.join(SOURCE, 'pages', entry), code =>
      findImports(withoutTypes(code)),
    ),
  ]
}
const findStyleFiles = (sheet: string) => {
  const { entry } = SHEETS.find(({ name }) => name === sheet)!
  const getSheetImports = (code: string) =>
    [...code.matchAll(/@import "(.*)"/g)].map(([, file]) => file!)
  return [...collectImportedFiles(path.join(SOURCE, 'styles', entry), getSheetImports)]
}

test.each(PAGES.filter(({ sheets }) => sheets))(
  '$name has the style sheets of all views that it shows',
  ({ name, headScripts, bodyScripts = [], sheets = [] }) => {
    const modules = [...headScripts, ...bodyScripts].flatMap(findModules)
    // Code that a page loads later can also load a style sheet of its own.
    const lateSheets = modules.flatMap(
      file => readFileSync(file, 'utf8').match(/(?<=')styles\/\w+(?=')/g) ?? [],
    )
    // Quoted texts that merely look like a sheet's name are dropped, because `findStyleFiles`
    // needs a name that is in `SHEETS`.
    const sheetNames = SHEETS.map(({ name }) => name)
    const styleFiles = new Set(
      [...sheets, ...lateSheets]
        .filter(sheet => sheetNames.includes(sheet))
        .flatMap(findStyleFiles),
    )
    const missing = modules
      .map(file => file.replace(/\.tsx?$/, ''))
      .filter(file => existsSync(`${file}.css`) && !styleFiles.has(`${file}.css`))
      .map(file => path.relative(SOURCE, file))
    const neverShown = Object.keys(PAGES_NOT_SHOWING_VIEW).filter(file =>
      PAGES_NOT_SHOWING_VIEW[file]!.split(' ').includes(name),
    )
    // The lists must be equal, so an exception that is no longer needed fails the test as well.
    // `neverShown` keeps the order of the keys in `PAGES_NOT_SHOWING_VIEW`, so these must stay
    // sorted.
    expect([...new Set(missing)].sort()).toEqual(neverShown)
  },
)
