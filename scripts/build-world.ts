import { standInSettings } from '../stand-ins/settings'
import { build } from './build'
import { buildSite } from './build-site'

// Builds what the stand-ins serve: the widget host, which uses the other stand-ins, and a merchant's site.
try {
  // The list of sites is written when the stand-ins start, because their port can differ.
  await build({ ...standInSettings, embeddingOrigins: [] })
  await buildSite()
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
