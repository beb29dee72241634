import { orvix } from '../src/client/orvix'
import { Backend, type BackendOptions } from './backend/backend'

/** For tests in Node: a backend of its own, at which this window's client is a new browser. */
export async function openBackend(options?: BackendOptions): Promise<Backend> {
  const backend = new Backend(options)
  orvix().setAPIHostByOrigin(await backend.listen())
  globalThis.fetch = fetchWithCookies()
  return backend
}

const send = globalThis.fetch

/** A browser keeps the cookies that it is given, which Node does not. */
function fetchWithCookies(): typeof fetch {
  const cookies = new Map<string, string>()
  return async (input, init) => {
    const headers = new Headers(init?.headers)
    headers.set('Cookie', [...cookies].map(([name, value]) => `${name}=${value}`).join('; '))
    const response = await send(input, { ...init, headers })
    for (const cookie of response.headers.getSetCookie()) {
      const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(cookie) ?? []
      if (cookie.includes('Max-Age=0')) cookies.delete(name)
      else cookies.set(name, value)
    }
    return response
  }
}
