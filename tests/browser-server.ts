import { execFileSync } from 'node:child_process'
import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { ensureBrowser } from '../scripts/browser'

declare module 'vitest' {
  export interface ProvidedContext {
    browser: string
  }
}

/** Builds what the journeys go through, and opens one browser; each has a fresh profile in it. */
export default async function setup(project: TestProject) {
  execFileSync(process.execPath, ['--import', 'tsx', 'scripts/build-world.ts'], {
    stdio: 'inherit',
  })
  const server = await chromium.launchServer({
    executablePath: ensureBrowser(),
    args: ['--disable-gpu', '--disable-quic', '--no-first-run', '--disable-background-networking'],
  })
  project.provide('browser', server.wsEndpoint())
  return () => server.close()
}
