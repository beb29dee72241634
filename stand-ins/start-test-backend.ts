import { orvix } from '../src/client/orvix'
import { Backend, type BackendOptions } from './backend/backend'

/** Starts a backend for a unit test, and makes the client send all requests to it. */
export async function startTestBackend(options?: BackendOptions): Promise<Backend> {
  const backend = new Backend(options)
  orvix().setAPIHostByOrigin(await backend.listen())
  globalThis.fetch = createFetchWithCookies()
  return backend
}

const nodeFetch = globalThis.fetch

/** Node's own `fetch` keeps no cookies. This one does, so that shoppers stay signed in. */
function createFetchWithCookies(): typeof fetch {
  const cookies = new Map<string, string>()
  return async (input, init) => {
    const headers = new Headers(init?.headers)
    headers.set('Cookie', [...cookies].map(([name, value]) => `${name}=${value}`).join('; '))
    const response = await nodeFetch(input, { ...init, headers })
    for (const cookie of response.headers.getSetCookie()) {
      const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(cookie) ?? []
      if (cookie.includes('Max-Age=0')) cookies.delete(name)
      else cookies.set(name, value)
    }
    return response
  }
}
