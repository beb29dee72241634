import type { Carts, Customer } from './customer'

/** The visit of one browser. */
export interface Session {
  id: string
  customer?: Customer
  /** The carts of a shopper who has not signed in. */
  carts: Carts
}

const YEAR = 365 * 24 * 60 * 60

/**
 * Finds a browser's session by its cookies. A "remember me" cookie signs a shopper in to a new
 * session.
 */
export class Sessions {
  private readonly sessions = new Map<string, Session>()
  private readonly remembered = new Map<string, Customer>()

  sessionFor(cookies: Record<string, string>): Session {
    const session = this.sessions.get(cookies._Orvix_session ?? '') ?? this.open()
    // A browser's first two requests may open two sessions. The shopper who signed in stays so in
    // both.
    const customer = this.remembered.get(cookies.remember_token ?? '')
    if (customer?.id === cookies.user_id) session.customer ??= customer
    return session
  }

  private open(): Session {
    const session: Session = { id: crypto.randomUUID(), carts: new Map() }
    this.sessions.set(session.id, session)
    return session
  }

  /** The `Set-Cookie` headers for everything that differs from the cookies sent. */
  cookiesFor(session: Session, sent: Record<string, string>): string[] {
    const headers: string[] = []
    if (!sent._Orvix_uuid)
      headers.push(...setCookieHeaders('_Orvix_uuid', crypto.randomUUID(), YEAR))
    if (sent._Orvix_session !== session.id)
      headers.push(...setCookieHeaders('_Orvix_session', session.id))
    const { customer } = session
    if (customer && sent.user_id !== customer.id) {
      const token = crypto.randomUUID()
      this.remembered.set(token, customer)
      headers.push(
        ...setCookieHeaders('user_id', customer.id, YEAR),
        ...setCookieHeaders('remember_token', token, YEAR),
      )
    }
    if (!customer && sent.user_id) {
      this.remembered.delete(sent.remember_token ?? '')
      headers.push(
        ...setCookieHeaders('user_id', '', 0),
        ...setCookieHeaders('remember_token', '', 0),
      )
    }
    return headers
  }
}

export function readCookies(header = ''): Record<string, string> {
  return Object.fromEntries(
    header
      .split(';')
      .filter(pair => pair.includes('='))
      .map(pair => [pair.slice(0, pair.indexOf('=')).trim(), pair.slice(pair.indexOf('=') + 1)]),
  )
}

/**
 * Sets a cookie in two forms. On another site's page, as `localhost` is to `127.0.0.1`, some
 * browsers need the second one; others refuse secure cookies without encryption.
 */
export function setCookieHeaders(name: string, value: string, seconds?: number): string[] {
  const age = seconds === undefined ? '' : `; Max-Age=${seconds}`
  const plain = `${name}=${value}; Path=/; HttpOnly${age}`
  return [plain, `${plain}; SameSite=None; Secure`]
}
