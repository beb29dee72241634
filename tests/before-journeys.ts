import { execFileSync } from 'node:child_process'
import { ensureBrowser, findBrowser } from '../scripts/browser'

/** Builds what the journeys go through, and sees to it that there is a browser for them. */
export default function setup() {
  ensureBrowser()
  if (!findBrowser('firefox'))
    console.log('Without Firefox (firefox-esr): its journeys are skipped.')
  if (!findBrowser('webkit'))
    console.log('Without WebKit (webkit2gtk-driver, xvfb): its journey is skipped.')
  execFileSync(process.execPath, ['--import', 'tsx', 'scripts/build-world.ts'], {
    stdio: 'inherit',
  })
}
