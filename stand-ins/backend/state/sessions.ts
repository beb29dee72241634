import type { Carts, Customer } from './customer'

/** One browser's visit. */
export interface Session {
  id: string
  customer?: Customer
  /** The carts of a shopper who has not signed in. */
  carts: Carts
}

const YEAR = 365 * 24 * 60 * 60

/** Knows browsers by their cookies, and signed-in shoppers again after their session is over. */
export class Sessions {
  private readonly sessions = new Map<string, Session>()
  private readonly remembered = new Map<string, Customer>()

  sessionFor(cookies: Record<string, string>): Session {
    const session = this.sessions.get(cookies._Orvix_session ?? '') ?? this.open()
    // Two first requests at once open two sessions; a shopper who signed in stays so in either.
    const customer = this.remembered.get(cookies.remember_token ?? '')
    if (customer?.id === cookies.user_id) session.customer ??= customer
    return session
  }

  private open(): Session {
    const session: Session = { id: crypto.randomUUID(), carts: new Map() }
    this.sessions.set(session.id, session)
    return session
  }

  /** The `Set-Cookie` headers that bring a browser to the session's state. */
  cookiesFor(session: Session, sent: Record<string, string>): string[] {
    const news: string[] = []
    if (!sent._Orvix_uuid) news.push(...setCookieHeaders('_Orvix_uuid', crypto.randomUUID(), YEAR))
    if (sent._Orvix_session !== session.id)
      news.push(...setCookieHeaders('_Orvix_session', session.id))
    const { customer } = session
    if (customer && sent.user_id !== customer.id) {
      const token = crypto.randomUUID()
      this.remembered.set(token, customer)
      news.push(
        ...setCookieHeaders('user_id', customer.id, YEAR),
        ...setCookieHeaders('remember_token', token, YEAR),
      )
    }
    if (!customer && sent.user_id) {
      this.remembered.delete(sent.remember_token ?? '')
      news.push(...setCookieHeaders('user_id', '', 0), ...setCookieHeaders('remember_token', '', 0))
    }
    return news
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
 * In two forms. On a page of another site, which `localhost` is to `127.0.0.1`, some browsers need the
 * second one; others keep nothing secure without encryption.
 */
export function setCookieHeaders(name: string, value: string, seconds?: number): string[] {
  const age = seconds === undefined ? '' : `; Max-Age=${seconds}`
  const plain = `${name}=${value}; Path=/; HttpOnly${age}`
  return [plain, `${plain}; SameSite=None; Secure`]
}
