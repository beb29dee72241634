import { localServerSettings } from '../stand-ins/settings'
import { build } from './build'
import { buildExampleSite } from './build-example-site'

// Builds all that `npm start` and the journeys need: our own pages, in `dist/`, and a merchant's site to show
// them on, in `dist-site/`. For the backend and other companies' services, our pages use small local servers.
try {
  // The list of sites that may show our pages is still empty. The local servers write it when they start,
  // because the address of the merchant's site contains a port that can differ.
  await build({ ...localServerSettings, embeddingOrigins: [] })
  await buildExampleSite()
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exit(1)
}
