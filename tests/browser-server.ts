import { chromium } from 'playwright-core'
import type { TestProject } from 'vitest/node'
import { ensureBrowser } from '../scripts/browser'

declare module 'vitest' {
  export interface ProvidedContext {
    browser: string
  }
}

/** One browser for all journeys; each journey has a fresh profile in it. */
export default async function setup(project: TestProject) {
  const server = await chromium.launchServer({
    executablePath: ensureBrowser(),
    args: ['--disable-gpu', '--disable-quic', '--no-first-run', '--disable-background-networking'],
  })
  project.provide('browser', server.wsEndpoint())
  return () => server.close()
}
