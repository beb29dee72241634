import { localServerSettings } from '../stand-ins/settings'
import { build } from './build'
import { buildExampleSite } from './build-example-site'

// Builds all that `npm start` and the browser tests need: our own pages, in `dist/`, and a merchant's site
// that shows them, in `dist-site/`. These pages use small local servers instead of the real backend.
try {
  // The local servers write a list of their own when they start: the merchant's site has no port before that.
  await build({ ...localServerSettings, embeddingOrigins: [] })
  await buildExampleSite()
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
