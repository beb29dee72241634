import { defineConfig } from 'vitest/config'
import { FlakyTestReporter } from './tests/flaky-test-reporter.ts'

export default defineConfig({
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  test: {
    reporters: ['default', new FlakyTestReporter()],
    retry: process.env.CI ? 1 : 0,
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['{src,stand-ins,scripts}/**/*.test.{ts,tsx}'],
          setupFiles: 'tests/without-layout.ts',
          environment: 'node',
          // Long enough for a busy machine.
          testTimeout: 30_000,
          hookTimeout: 30_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/**/*.journey.ts'],
          globalSetup: 'tests/before-journeys.ts',
          environment: 'node',
          // Each journey also starts a browser with several processes. More journeys at the same time would
          // only slow each other down.
          maxWorkers: '50%',
          // Long enough for a busy machine.
          testTimeout: 120_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 30_000 } },
        },
      },
    ],
  },
})
