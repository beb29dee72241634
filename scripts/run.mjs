// `npm start`, `npm test` and most other npm commands run this file. It installs missing packages, and then
// runs the command's own script. It is plain JavaScript, because `tsx` may not be installed yet.

import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import path from 'node:path'
import process from 'node:process'

const task = process.argv[2]
const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`This needs Node 20.19 or newer; this is ${process.version}.`)
  process.exit(1)
}

// npm writes this copy of the lock file after each successful install.
const installedLockFile = 'node_modules/.package-lock.json'
if (
  !existsSync(installedLockFile) ||
  statSync(installedLockFile).mtimeMs < statSync('package-lock.json').mtimeMs
) {
  console.log('Installing packages…')
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  if (status !== 0) {
    console.error('The packages could not be installed: see npm’s message above.')
    process.exit(status ?? 1)
  }
}

// Runs the command's script in this process, because a child process could go on running after this one has
// ended. `process.argv` becomes what it would be if Node had started the script directly.
process.argv.splice(1, 2, path.resolve(`scripts/${task}.ts`))
await import('tsx')
await import(`./${task}.ts`)
