// The one entry that runs before anything is installed: plain JavaScript, nothing imported.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import process from 'node:process'

const [task, ...rest] = process.argv.slice(2)
const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`This needs Node 20.19 or newer; this is ${process.version}.`)
  process.exit(1)
}

// npm writes its own copy of the lock file when an install has ended well.
const installed = 'node_modules/.package-lock.json'
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs) {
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

const run = spawnSync(process.execPath, ['--import', 'tsx', `scripts/${task}.ts`, ...rest], {
  stdio: 'inherit',
})
process.exit(run.status ?? 1)
