import { createHash } from 'node:crypto'
import type { Server } from 'node:http'
import type { Duplex } from 'node:stream'

/** What every WebSocket server adds to the browser's key. */
const SOCKETS = '258EAFA5-E914-47DA-95CA-C5AB0DC85B11'
const EMPTY_MESSAGE = Buffer.from([0x81, 0])

/**
 * Loads a server's pages again in whatever browsers show them. Over sockets, because a browser has
 * only six ordinary connections to a server, and one tab may be open for each page.
 */
export class PageReloader {
  /** For the end of every page; frames come with the page around them. */
  readonly script = `<script>
if (top === window)
  new WebSocket(location.origin.replace('http', 'ws')).onmessage = () => location.reload()
</script>`
  private readonly pages = new Set<Duplex>()

  constructor(server: Server) {
    server.on('upgrade', ({ headers }, page) => {
      const key = createHash('sha1').update(headers['sec-websocket-key'] + SOCKETS)
      page.write(
        `HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: ${key.digest('base64')}\r\n\r\n`,
      )
      this.pages.add(page)
      page.on('close', () => this.pages.delete(page))
      page.on('error', () => page.destroy())
    })
  }

  reload() {
    for (const page of this.pages) page.write(EMPTY_MESSAGE)
  }

  close() {
    for (const page of this.pages) page.destroy()
  }
}
