import { startVitest } from 'vitest/node'
import type { BenchResult, BenchResultStream } from './result'

const ORDER_FAULTS = 'double orders, orders that differ from what was shown'

/** Counts the faults in tests that simulate orders and carts on "bad days", when connections often fail. */
export async function* measureFaultsOnBadDays(): BenchResultStream {
  yield await runFaultTest('src/app/checkout/bad-days.test.ts', {
    title: `500 checkouts on bad days: ${ORDER_FAULTS}, buttons without reaction, dead ends`,
    limit: '0, 0, 0, 0',
  })
  yield await runFaultTest('src/app/cart/bad-days.test.ts', {
    title:
      '1000 shoppers’ carts on bad days: lost bottles, extra bottles, removed or bought ones that come back',
    limit: '0, 0, 0',
  })
  yield await runFaultTest('src/models/purchase/bad-days.test.ts', {
    title: `200 purchases without a cart on bad days: ${ORDER_FAULTS}, dead ends`,
    limit: '0, 0, 0',
  })
  yield await runFaultTest('src/elements/checkout/bad-days.test.ts', {
    title: `200 purchases in custom elements on bad days: ${ORDER_FAULTS}, dead ends`,
    limit: '0, 0, 0',
  })
}

/** Runs a test file. Its first test counts faults, and stores the numbers as `faultCounts` in its metadata. */
async function runFaultTest(
  file: string,
  { title, limit }: Omit<BenchResult, 'measured'>,
): Promise<BenchResult> {
  // Vite set this to "production" when it built our pages. With that value, tests in jsdom can't load Node's
  // modules.
  process.env.NODE_ENV = 'test'
  const vitest = await startVitest('test', [file], {
    watch: false,
    project: ['unit'],
    reporters: [{}],
  })
  const [module] = vitest.state.getTestModules()
  const [test] = [...(module?.children.allTests() ?? [])]
  const { faultCounts } = (test?.meta() ?? {}) as { faultCounts?: Record<string, number> }
  await vitest.close()
  return {
    title,
    measured: faultCounts ? Object.values(faultCounts).join(', ') : 'failed',
    limit,
  }
}
