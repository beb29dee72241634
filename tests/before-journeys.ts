import { execFileSync } from 'node:child_process'
import { findBrowser, findOrInstallChromium } from '../scripts/browser'

/** Runs once before the browser tests: builds our pages and a merchant's site, and looks for browsers. */
export default function setup() {
  findOrInstallChromium()
  if (!findBrowser('firefox'))
    console.log('Without Firefox (firefox-esr): its journeys are skipped.')
  if (!findBrowser('webkit'))
    console.log('Without WebKit (webkit2gtk-driver, xvfb): its journey is skipped.')
  execFileSync(process.execPath, ['--import', 'tsx', 'scripts/build-all.ts'], {
    stdio: 'inherit',
  })
}
