import { createHash } from 'node:crypto'
import type { Server } from 'node:http'
import type { Duplex } from 'node:stream'

/** The protocol's constant, which a WebSocket server appends to the browser's key. */
const HANDSHAKE_SUFFIX = '258EAFA5-E914-47DA-95CA-C5AB0DC85B11'
const EMPTY_MESSAGE = Buffer.from([0x81, 0])

/**
 * Reloads a server's pages in all browsers that show them. They listen over WebSockets: of ordinary
 * connections a browser opens only six to a server, and more tabs than that may be open.
 */
export class PageReloader {
  /**
   * Belongs at the end of every page. Frames don't connect: they are reloaded with the page around
   * them.
   */
  readonly script = `<script>
if (top === window)
  new WebSocket(location.origin.replace('http', 'ws')).onmessage = () => location.reload()
</script>`
  private readonly pages = new Set<Duplex>()

  constructor(server: Server) {
    server.on('upgrade', ({ headers }, page) => {
      const key = createHash('sha1').update(headers['sec-websocket-key'] + HANDSHAKE_SUFFIX)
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
