import { startVitest } from 'vitest/node'
import type { Row } from './row'

/** A seeded run of checkouts in which everything goes wrong that can; its test keeps the figures. */
export async function badDays(): Promise<Row> {
  const vitest = await startVitest('test', ['src/app/checkout/bad-days.test.ts'], {
    watch: false,
    project: ['unit'],
    reporters: [{}],
  })
  const [module] = vitest.state.getTestModules()
  const [test] = [...(module?.children.allTests() ?? [])]
  const { wrong } = (test?.meta() ?? {}) as { wrong?: Record<string, number> }
  await vitest.close()
  return {
    what: '500 checkouts on bad days: double orders, others than shown, buttons without a word, no way',
    measured: wrong ? Object.values(wrong).join(', ') : 'failed',
    wanted: '0, 0, 0, 0',
  }
}
