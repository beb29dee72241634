import { execFileSync } from 'node:child_process'
import { ensureBrowser } from '../scripts/browser'

/** Builds what the journeys go through, and sees to it that there is a browser for them. */
export default function setup() {
  ensureBrowser()
  execFileSync(process.execPath, ['--import', 'tsx', 'scripts/build-world.ts'], {
    stdio: 'inherit',
  })
}
