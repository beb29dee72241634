import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import path from 'node:path'
import { closeServer, openServer } from './local-server'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.json': 'application/json',
}

export interface StaticHost {
  origin: string
  /** Addresses that were asked for, in order: what a page costs its shopper. */
  requests: string[]
  close(): Promise<void>
}

/**
 * Any static file server would do for `dist/`. This one can also write other origins into the
 * texts it gives out, so that several worlds of stand-ins run side by side on free ports.
 */
export async function serveFolders(
  folders: string[],
  port = 0,
  origins: () => Record<string, string> = () => ({}),
): Promise<StaticHost> {
  const requests: string[] = []
  const server = createServer(async (request, response) => {
    const { url = '/' } = request
    const [pathname = '/'] = url.split('?')
    requests.push(pathname)
    const file = await firstFile(folders, pathname)
    if (!file) {
      response.writeHead(404, { 'Content-Type': 'text/plain' }).end('Not found')
      return
    }
    if (file.isPage && !pathname.endsWith('/')) {
      response.writeHead(301, { Location: `${pathname}/${url.slice(pathname.length)}` }).end()
      return
    }
    const type = TYPES[path.extname(file.name)] ?? 'application/octet-stream'
    const headers = { 'Content-Type': type, 'Access-Control-Allow-Origin': '*' }
    if (!/text|json/.test(type)) {
      response.writeHead(200, { ...headers, 'Cache-Control': 'max-age=3600' }).end(file.content)
      return
    }
    let text = file.content.toString()
    for (const [from, to] of Object.entries(origins())) text = text.replaceAll(from, to)
    // Pages are always asked for; what they load stays fresh for as long as a page takes to start.
    const caching = file.isPage ? 'no-cache' : 'max-age=5'
    response.writeHead(200, { ...headers, 'Cache-Control': caching }).end(text)
  })
  const origin = await openServer(server, port)
  return { origin, requests, close: () => closeServer(server) }
}

async function firstFile(folders: string[], pathname: string) {
  for (const folder of folders)
    for (const index of ['', 'index.html'])
      try {
        // Normalised by itself, the path leads to no place outside the folder.
        const inside = path.normalize(`/${decodeURIComponent(pathname)}`)
        const name = path.join(folder, inside, index)
        return { name, isPage: index !== '', content: await readFile(name) }
      } catch {
        // No such file, or one that is being built anew, or an address that is none.
      }
}
