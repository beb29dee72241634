import { createHash } from 'node:crypto'
import type { Server } from 'node:http'
import type { Duplex } from 'node:stream'

/** A constant of the WebSocket protocol: a server appends it to the browser's key. */
const HANDSHAKE_SUFFIX = '258EAFA5-E914-47DA-95CA-C5AB0DC85B11'
const EMPTY_MESSAGE = Buffer.from([0x81, 0])

/**
 * Reloads a server's pages in all browsers that show them. The pages listen over WebSockets, because a
 * browser opens only six ordinary connections to a server, and a developer may have more tabs.
 */
export class PageReloader {
  /** The server adds this script to every page. A frame reloads with the page around it. */
  readonly script = `<script>
if (top === window)
  new WebSocket(location.origin.replace('http', 'ws')).onmessage = () => location.reload()
</script>`
  private readonly sockets = new Set<Duplex>()

  constructor(server: Server) {
    server.on('upgrade', ({ headers }, socket) => {
      const acceptKey = createHash('sha1').update(headers['sec-websocket-key'] + HANDSHAKE_SUFFIX)
      socket.write(
        `HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: ${acceptKey.digest('base64')}\r\n\r\n`,
      )
      this.sockets.add(socket)
      socket.on('close', () => this.sockets.delete(socket))
      socket.on('error', () => socket.destroy())
    })
  }

  reload() {
    for (const socket of this.sockets) socket.write(EMPTY_MESSAGE)
  }

  close() {
    for (const socket of this.sockets) socket.destroy()
  }
}
