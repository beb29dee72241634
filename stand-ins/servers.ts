import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import { writeSiteList } from '../scripts/sites'
import { Backend } from './backend/backend'
import { originAt, PORTS } from './ports'
import { type StaticHost, serveFolders } from './static-host'

/** The servers that replace all real ones in development, and in tests with a browser. */
export interface StandInServers {
  /** A merchant's own site. */
  site: StaticHost
  /** Serves the built files in `dist/`, and pages on which developers can try single components. */
  widgets: StaticHost
  backend: Backend
  /** Allows one more site to show the widget host's pages in frames. */
  allowFramesOn(origin: string): Promise<void>
  close(): Promise<void>
}

const toSocketOrigin = (origin: string) => origin.replace('http', 'ws')

const folder = (name: string) => fileURLToPath(new URL(`../${name}`, import.meta.url))

/**
 * Starts a merchant's site, the widget host and the backend, each at a free port unless one is given.
 * With `isDevelopment`, browsers always load the newest files.
 */
export async function startServers(
  ports: Partial<typeof PORTS> = {},
  isDevelopment = false,
): Promise<StandInServers> {
  const startedServers: { close(): Promise<void> }[] = []
  const close = async () => {
    await Promise.all(startedServers.map(server => server.close()))
  }
  const closeLater = <T extends { close(): Promise<void> }>(server: T) => {
    startedServers.push(server)
    return server
  }
  const origins = () => ({
    [originAt(PORTS.site)]: site?.origin ?? '',
    [originAt(PORTS.widgets)]: widgets?.origin ?? '',
    [originAt(PORTS.backend)]: backend.origin,
    [toSocketOrigin(originAt(PORTS.backend))]: toSocketOrigin(backend.origin),
  })
  let site: StaticHost | undefined
  let widgets: StaticHost | undefined
  const backend = closeLater(new Backend())
  try {
    await backend.listen(ports.backend ?? 0)
    const siteListFolder = await mkdtemp(path.join(tmpdir(), 'sites-'))
    closeLater({ close: () => rm(siteListFolder, { recursive: true }) })
    const allowedOrigins: string[] = []
    const allowFramesOn = (origin: string) => {
      allowedOrigins.push(origin)
      return writeSiteList(siteListFolder, allowedOrigins)
    }
    widgets = closeLater(
      await serveFolders([folder('dist'), folder('dist-site/widgets'), siteListFolder], {
        port: ports.widgets,
        replacedOrigins: origins,
        isDevelopment,
      }),
    )
    site = closeLater(
      await serveFolders([folder('dist-site')], {
        port: ports.site,
        replacedOrigins: origins,
        isDevelopment,
      }),
    )
    await allowFramesOn(site.origin)
    return { site, widgets, backend, allowFramesOn, close }
  } catch (error) {
    await close()
    throw error
  }
}
