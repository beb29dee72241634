import { once } from 'node:events'
import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { originAt } from './ports'

/** Opens a server on this machine, at a free port unless one is given. Answers its origin. */
export async function openServer(server: Server, port = 0): Promise<string> {
  // On a busy machine it would close a connection just when the next request comes on it.
  server.keepAliveTimeout = 0
  await once(server.listen(port, '127.0.0.1'), 'listening')
  return originAt((server.address() as AddressInfo).port)
}

/** Waits for no connection that a browser keeps open. */
export async function closeServer(server: Server): Promise<void> {
  server.closeAllConnections()
  await new Promise(resolve => server.close(resolve))
}
