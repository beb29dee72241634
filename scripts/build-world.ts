import { standInSettings } from '../stand-ins/settings'
import { build } from './build'
import { buildSite } from './build-site'

// What the stand-ins serve: the widget host, set up to talk to them, and the merchant's site.
try {
  // Each world of stand-ins lists its own site.
  await build({ ...standInSettings, embeddingOrigins: [] })
  await buildSite()
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
