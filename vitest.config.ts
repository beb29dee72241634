import { defineConfig } from 'vitest/config'

export default defineConfig({
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['{src,stand-ins,scripts}/**/*.test.{ts,tsx}'],
          setupFiles: 'tests/without-layout.ts',
          environment: 'node',
        },
      },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/**/*.journey.ts'],
          globalSetup: 'tests/browser-server.ts',
          environment: 'node',
          testTimeout: 30_000,
          hookTimeout: 60_000,
          // A busy machine takes its time.
          expect: { poll: { timeout: 10_000 } },
        },
      },
    ],
  },
})
