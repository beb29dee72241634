import type { Reporter, TestModule } from 'vitest/node'

/** Lists all tests that failed at first, and passed when they were repeated. */
export class FlakyTestReporter implements Reporter {
  onTestRunEnd(modules: readonly TestModule[]) {
    const tests = modules.flatMap(({ children }) => [...children.allTests()])
    const shaky = tests.filter(test => test.diagnostic()?.flaky)
    if (!shaky.length) return
    console.log('Shaky: these worked only the second time.')
    for (const { fullName, module } of shaky)
      console.log(`  ${module.relativeModuleId}: ${fullName}`)
  }
}
