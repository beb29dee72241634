/*
 * Runs the checks one after another and stops at the first that fails, with its exit code.
 */
import { spawnSync } from 'node:child_process'
import { findOrInstallChromium, installFirefoxAndWebKit } from './browser'

const run = (title: string, command: string, ...args: string[]) => {
  console.log(`\n— ${title}`)
  const { status, error } = spawnSync(command, args, { stdio: 'inherit' })
  if (error) console.error(error.message)
  // `status` is null if the command couldn't start or a signal ended it; the exit code is then 1.
  if (status !== 0) process.exit(status ?? 1)
}
const bin = (name: string) => `node_modules/.bin/${name}`

run('Types', bin('tsc'), '-p', '.')
run('Lint and format', bin('biome'), 'ci', '--error-on-warnings', '.')
run('Rooms', bin('tsx'), 'scripts/lint-rooms.ts')
run('Unit tests', bin('vitest'), 'run', '--project', 'unit')
try {
  // Set before the journeys start, because a child process gets a copy of this environment when it
  // is spawned.
  process.env.CHROMIUM = findOrInstallChromium()
  installFirefoxAndWebKit()
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
run('Build and journeys', bin('vitest'), 'run', '--project', 'journeys')
