import { readdir, readFile } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'

/** The rooms, as we call the folders of src/. A file imports only from its own room and those before it. */
const SOURCE_FOLDERS = [
  'tools',
  'client',
  'bridge',
  'models',
  'outside',
  'view',
  'pieces',
  'common',
  'shopper',
  'stores',
  'products',
  'store-front',
  'account',
  'clubs',
  'events',
  'gift-cards',
  'chat',
  'notifications',
  'app',
  'elements',
  'widgets',
  'deployers',
  'pages',
]

/**
 * Stricter limits for code that runs on merchants' pages and has to stay small. For example, elements/ imports
 * nothing from the folders after pieces/.
 */
const LAST_ALLOWED_FOLDER: Record<string, string> = {
  elements: 'pieces',
  widgets: 'outside',
  deployers: 'models',
}
/** A folder that may be imported although it comes after the last allowed one. */
const EXTRA_ALLOWED_FOLDER: Record<string, string> = { deployers: 'widgets' }

/** On merchants' pages, the backend client's own requests would fail, because they lack the site's key. */
const CLIENT_IMPORT_ERROR = 'elements/ asks the backend through services/backend-api'

interface WrongImport {
  file: string
  imported: string
  why: string
}

/** Returns what is wrong if a file of `src/` imports this path. Undefined if the import is allowed. */
export function checkImport(file: string, imported: string): WrongImport | undefined {
  const folder = file.split('/')[0] ?? ''
  const importedPath = path.posix.join(path.posix.dirname(file), imported)
  const importedFolder = importedPath.split('/')[0] ?? ''
  if (folder === importedFolder) return
  const wrong = (why: string) => ({ file, imported, why })
  if (!SOURCE_FOLDERS.includes(folder)) return wrong(`${folder}/ is no room`)
  if (!SOURCE_FOLDERS.includes(importedFolder)) return wrong(`${importedFolder}/ is no room`)
  if (SOURCE_FOLDERS.indexOf(importedFolder) > SOURCE_FOLDERS.indexOf(folder))
    return wrong(`${importedFolder}/ stands below ${folder}/`)
  if (folder === 'elements' && importedPath === 'client/orvix') return wrong(CLIENT_IMPORT_ERROR)
  const lastAllowed = LAST_ALLOWED_FOLDER[folder]
  if (
    lastAllowed &&
    SOURCE_FOLDERS.indexOf(importedFolder) > SOURCE_FOLDERS.indexOf(lastAllowed) &&
    EXTRA_ALLOWED_FOLDER[folder] !== importedFolder
  )
    return wrong(`${folder}/ uses nothing beyond ${lastAllowed}/`)
}

/** Returns all relative paths that a file's code imports. */
export function findImports(code: string): string[] {
  const found = code.matchAll(/(?:\bfrom\s*|\bimport\s*\(?\s*)(['"])(\.[^'"]*)\1/g)
  return [...found].map(match => match[2] ?? '')
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const source = fileURLToPath(new URL('../src', import.meta.url))
  const names = await readdir(source, { recursive: true })
  const wrong: WrongImport[] = []
  for (const name of names.filter(name => /\.tsx?$/.test(name))) {
    const file = name.split(path.sep).join('/')
    // Tests and benchmarks can import from all folders.
    if (/\.(test|bench)\.tsx?$/.test(file)) continue
    for (const imported of findImports(await readFile(path.join(source, name), 'utf8'))) {
      const found = checkImport(file, imported)
      if (found) wrong.push(found)
    }
  }
  for (const { file, imported, why } of wrong)
    console.error(`src/${file} imports ${imported}: ${why}`)
  if (wrong.length) process.exit(1)
}
