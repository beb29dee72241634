import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import path from 'node:path'
import { closeServer, openServer } from './local-server'
import { PageReloader } from './page-reloader'

const CONTENT_TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.json': 'application/json',
  '.txt': 'text/plain; charset=utf-8',
}

export interface StaticHost {
  origin: string
  /** The served folders. If two have a file at the same path, the first folder's is served. */
  folders: string[]
  /** The paths of all requests, the oldest first. */
  requests: string[]
  /** Reloads this host's pages in every browser that shows one. */
  reloadPages(): void
  close(): Promise<void>
}

interface HostOptions {
  port?: number
  /** Origins to replace in the served texts: each key becomes its value. */
  replacedOrigins?: () => Record<string, string>
  /** For a developer who changes the files: browsers cache nothing, and `reloadPages` works. */
  isDevelopment?: boolean
}

/**
 * Starts a server for the files of these folders. It also replaces origins in the texts that it
 * serves, so that several tests can run side by side, each with its own servers on free ports.
 */
export async function serveFolders(
  folders: string[],
  { port = 0, replacedOrigins = () => ({}), isDevelopment = false }: HostOptions = {},
): Promise<StaticHost> {
  const requests: string[] = []
  const server = createServer(async (request, response) => {
    const { url = '/' } = request
    const [pathname = '/'] = url.split('?')
    requests.push(pathname)
    const file = await findFile(folders, pathname)
    // Like many real hosts, this one lets browsers cache all files except pages for hours. Browsers then
    // also remember that a file was missing.
    const caching = isDevelopment ? 'no-cache' : 'max-age=14400'
    if (!file) {
      // A developer may open a new page before it is built. The page then reloads after the build.
      const reloadsLater = isDevelopment && request.headers.accept?.includes('text/html')
      const type = reloadsLater ? 'text/html' : 'text/plain'
      response
        .writeHead(404, { 'Content-Type': type, 'Cache-Control': caching })
        .end(`Not found${reloadsLater ? reloader.script : ''}`)
      return
    }
    if (file.isIndex && !pathname.endsWith('/')) {
      response.writeHead(301, { Location: `${pathname}/${url.slice(pathname.length)}` }).end()
      return
    }
    const type = CONTENT_TYPES[path.extname(file.name)] ?? 'application/octet-stream'
    const isPage = type.startsWith('text/html')
    response.writeHead(200, {
      'Content-Type': type,
      'Access-Control-Allow-Origin': '*',
      'Cache-Control': isPage ? 'no-cache' : caching,
    })
    if (!/text|json/.test(type)) return void response.end(file.content)
    let text = file.content.toString()
    // With the parameter `native-shell` the page runs in a simulated phone, whose script has to run first.
    if (isPage && url.includes('native-shell='))
      text = text.replace('<head>', '<head>\n<script src="/native-shell.js"></script>')
    for (const [from, to] of Object.entries(replacedOrigins())) text = text.replaceAll(from, to)
    response.end(isPage && isDevelopment ? text + reloader.script : text)
  })
  const reloader = new PageReloader(server)
  return {
    origin: await openServer(server, port),
    folders,
    requests,
    reloadPages: () => reloader.reload(),
    async close() {
      reloader.close()
      await closeServer(server)
    },
  }
}

async function findFile(folders: string[], pathname: string) {
  for (const folder of folders)
    for (const index of ['', 'index.html'])
      try {
        // `normalize` removes each leading "..", so that no request can read files outside the folder.
        const inside = path.normalize(`/${decodeURIComponent(pathname)}`)
        const name = path.join(folder, inside, index)
        return { name, isIndex: index !== '', content: await readFile(name) }
      } catch {
        // The file is missing or just being rebuilt, or the path can't be decoded.
      }
}
