import { once } from 'node:events'
import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { originAt } from './ports'

/** Opens a server on this machine, at a free port unless one is given. Returns its origin. */
export async function openServer(server: Server, port = 0): Promise<string> {
  // A browser may send a request on an idle connection just as the server closes it. So the server keeps
  // idle connections open.
  server.keepAliveTimeout = 0
  await once(server.listen(port, '127.0.0.1'), 'listening')
  return originAt((server.address() as AddressInfo).port)
}

/** Closes the server together with the connections that browsers keep open. */
export async function closeServer(server: Server): Promise<void> {
  server.closeAllConnections()
  await new Promise(resolve => server.close(resolve))
}
