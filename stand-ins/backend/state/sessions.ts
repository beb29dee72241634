import type { Carts, Customer } from './customer'

/** The visit of one browser, perhaps by a shopper who has signed in. */
export interface Session {
  id: string
  customer?: Customer
  /** The carts that the shopper filled without signing in. */
  carts: Carts
}

const YEAR_SECONDS = 365 * 24 * 60 * 60

/**
 * Finds a browser's session by its cookies. `_Orvix_session` contains the session's id. If this session is
 * gone, `remember_token` signs the shopper in to a new session.
 */
export class Sessions {
  private readonly sessions = new Map<string, Session>()
  /** The shoppers who signed in, by the `remember_token` of their browser. */
  private readonly customersByToken = new Map<string, Customer>()

  findOrCreateSession(cookies: Record<string, string>): Session {
    const session = this.sessions.get(cookies._Orvix_session ?? '') ?? this.createSession()
    // A new browser may send two requests before it has a cookie, and so gets two sessions. If the
    // shopper signs in during one session, `remember_token` also signs them in to the other session.
    const customer = this.customersByToken.get(cookies.remember_token ?? '')
    if (customer?.id === cookies.user_id) session.customer ??= customer
    return session
  }

  private createSession(): Session {
    const session: Session = { id: crypto.randomUUID(), carts: new Map() }
    this.sessions.set(session.id, session)
    return session
  }

  /**
   * Returns the `Set-Cookie` headers for all cookies that the browser lacks or should delete. Creates
   * a `remember_token` for a shopper who has signed in, and forgets it once they have signed out.
   */
  issueCookieHeaders(session: Session, sent: Record<string, string>): string[] {
    const headers: string[] = []
    if (!sent._Orvix_uuid)
      headers.push(...cookieHeaders('_Orvix_uuid', crypto.randomUUID(), YEAR_SECONDS))
    if (sent._Orvix_session !== session.id)
      headers.push(...cookieHeaders('_Orvix_session', session.id))
    const { customer } = session
    if (customer && sent.user_id !== customer.id) {
      const token = crypto.randomUUID()
      this.customersByToken.set(token, customer)
      headers.push(
        ...cookieHeaders('user_id', customer.id, YEAR_SECONDS),
        ...cookieHeaders('remember_token', token, YEAR_SECONDS),
      )
    }
    if (!customer && sent.user_id) {
      this.customersByToken.delete(sent.remember_token ?? '')
      headers.push(...cookieHeaders('user_id', '', 0), ...cookieHeaders('remember_token', '', 0))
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
 * Returns two `Set-Cookie` headers for the same cookie, because no single header works in all browsers. In
 * a frame on another site's page, some browsers accept only `SameSite=None; Secure`. Others refuse `Secure`
 * without https.
 */
export function cookieHeaders(name: string, value: string, seconds?: number): string[] {
  const age = seconds === undefined ? '' : `; Max-Age=${seconds}`
  const plain = `${name}=${value}; Path=/; HttpOnly${age}`
  return [plain, `${plain}; SameSite=None; Secure`]
}
