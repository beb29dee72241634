import { measureScriptCost } from '../../src/deployers/storefront.bench'
import { startServers } from '../../stand-ins/servers'
import { type BenchResultStream, formatRatio } from './result'

/** Versions of a merchant's front page (`stand-ins/site/front/`), each with a different widget of ours. */
const PAGES = {
  'a shop in its middle': '/front/',
  'a shelf as a part of it': '/front/?shelf',
  'a club as a part of it': '/front/?club-id=everyday-four',
}

const TIME_TITLES = {
  firstPaintMs: 'the processor’s time before its first paint',
  longestTaskMs: 'its longest task',
} as const

/** Measures how much slower our widgets make a merchant's page. */
export async function* measureMerchantsPages(): BenchResultStream {
  const servers = await startServers()
  for (const [what, page] of Object.entries(PAGES)) {
    const measured = await measureScriptCost(servers, page)
    for (const [name, title] of Object.entries(TIME_TITLES)) {
      const { withUs, alone } = measured[name as keyof typeof TIME_TITLES]
      yield {
        title: `a merchant’s page with ${what}: ${title}, ${withUs.toFixed(0)} ms, as a ratio to the page alone`,
        measured: formatRatio(withUs / alone),
        limit: 'at most 1.1',
      }
    }
    yield {
      title: 'how much longer its tasks delay its reaction to taps than without us',
      measured: `${(measured.blockedMs.withUs - measured.blockedMs.alone).toFixed(0)} ms`,
      // On a phone this is about 200 ms, which still feels fast.
      limit: 'at most 50 ms',
    }
  }
  await servers.close()
}
