import { spawnSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import path from 'node:path'

interface BrowserKind {
  /** The possible names of the browser's program. */
  names: string[]
  /** Another program that the browser needs, like a virtual screen. */
  needs?: string
  /** The Debian packages with the programs of `names` and `needs`. */
  packages: string[]
}

const BROWSERS = {
  chromium: {
    names: ['chromium', 'chromium-browser', 'google-chrome'],
    packages: ['chromium'],
  },
  firefox: { names: ['firefox-esr'], packages: ['firefox-esr'] },
  webkit: { names: ['WebKitWebDriver'], needs: 'Xvfb', packages: ['webkit2gtk-driver', 'xvfb'] },
} satisfies Record<string, BrowserKind>

/** Finds a browser on this system. An environment variable, like CHROMIUM, can name another program. */
export function findBrowser(name: keyof typeof BROWSERS): string | undefined {
  const { names, needs }: BrowserKind = BROWSERS[name]
  const chosenProgram = process.env[name.toUpperCase()]
  if (chosenProgram) return chosenProgram
  if (needs && !findProgram(needs)) return undefined
  return names.map(findProgram).find(Boolean)
}

/** Finds Chromium. If it is missing, installs Debian's package, which is possible only as root. */
export function findOrInstallChromium(): string {
  const browser = findBrowser('chromium') ?? install('chromium')
  if (browser) return browser
  throw new Error(
    'The journeys need Chromium. Install your system’s package (Debian: sudo apt install chromium), or name a browser: CHROMIUM=/path/to/browser npm test',
  )
}

/** Installs Firefox and WebKit if that is possible. Without them, `npm test` skips a few browser tests. */
export function installFirefoxAndWebKit() {
  for (const name of ['firefox', 'webkit'] as const) if (!findBrowser(name)) install(name)
}

/** Installs a browser with Debian's package manager. Returns nothing without root, or on another system. */
function install(name: keyof typeof BROWSERS): string | undefined {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const apt = (...args: string[]) =>
    spawnSync('apt-get', args, { env, stdio: ['ignore', 'ignore', 'inherit'], timeout: 300_000 })
      .status === 0
  if (process.getuid?.() !== 0 || !apt('--version')) return undefined
  const { packages } = BROWSERS[name]
  console.log(`Installing ${packages.join(' and ')}…`)
  apt('update', '-qq')
  apt('install', '-y', '-qq', ...packages)
  return findBrowser(name)
}

function findProgram(name: string): string | undefined {
  const folders = (process.env.PATH ?? '').split(path.delimiter)
  return folders.map(folder => path.join(folder, name)).find(isProgram)
}

function isProgram(file: string) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}
