import { readdir, readFile } from 'node:fs/promises'
import path from 'node:path'
import { fileURLToPath } from 'node:url'

/** The folders of src/, called rooms. A file imports only from its own room and the rooms before it. */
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
 * Stricter limits for code that runs on merchants' pages and has to stay small: elements/, for example,
 * imports from no room after pieces/.
 */
const LAST_ALLOWED_FOLDER: Record<string, string> = {
  elements: 'pieces',
  widgets: 'outside',
  deployers: 'models',
}
/** An exception: deployers also import from widgets/. */
const EXTRA_ALLOWED_FOLDER: Record<string, string> = { deployers: 'widgets' }

/** Why elements don't use `client/orvix` itself: on merchants' pages it has no key for the backend. */
const CLIENT_IMPORT_ERROR = 'elements/ asks the backend through services/backend-api'

interface WrongImport {
  file: string
  imported: string
  why: string
}

/** Returns what is wrong if a file of `src/` imports this path. Undefined if the import is allowed. */
export function checkImport(file: string, imported: string): WrongImport | undefined {
  const room = file.split('/')[0] ?? ''
  const importedPath = path.posix.join(path.posix.dirname(file), imported)
  const importedRoom = importedPath.split('/')[0] ?? ''
  if (room === importedRoom) return
  const wrong = (why: string) => ({ file, imported, why })
  if (!SOURCE_FOLDERS.includes(room)) return wrong(`${room}/ is no room`)
  if (!SOURCE_FOLDERS.includes(importedRoom)) return wrong(`${importedRoom}/ is no room`)
  if (SOURCE_FOLDERS.indexOf(importedRoom) > SOURCE_FOLDERS.indexOf(room))
    return wrong(`${importedRoom}/ stands below ${room}/`)
  if (room === 'elements' && importedPath === 'client/orvix') return wrong(CLIENT_IMPORT_ERROR)
  const lastAllowed = LAST_ALLOWED_FOLDER[room]
  if (
    lastAllowed &&
    SOURCE_FOLDERS.indexOf(importedRoom) > SOURCE_FOLDERS.indexOf(lastAllowed) &&
    EXTRA_ALLOWED_FOLDER[room] !== importedRoom
  )
    return wrong(`${room}/ uses nothing beyond ${lastAllowed}/`)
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
    // Tests can import from all rooms, and from the stand-ins.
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
