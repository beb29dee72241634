import { spawnSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import path from 'node:path'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome']

/** The system's Chromium; the setting CHROMIUM names another browser of its kind. */
function findBrowser(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(path.delimiter)
  for (const name of NAMES)
    for (const folder of folders)
      if (isProgram(path.join(folder, name))) return path.join(folder, name)
}

/** Journeys need a browser: installs Debian's package where that is allowed. */
export function ensureBrowser(): string {
  if (!findBrowser()) installBrowser()
  const browser = findBrowser()
  if (browser) return browser
  throw new Error(
    'The journeys need Chromium. Install your system’s package (Debian: sudo apt install chromium), or name a browser: CHROMIUM=/path/to/browser npm test',
  )
}

function installBrowser() {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const apt = (...args: string[]) =>
    spawnSync('apt-get', args, { env, stdio: ['ignore', 'ignore', 'inherit'] }).status === 0
  if (process.getuid?.() !== 0 || !apt('--version')) return
  console.log('Installing Chromium…')
  apt('update', '-qq')
  apt('install', '-y', '-qq', 'chromium')
}

function isProgram(file: string) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}
