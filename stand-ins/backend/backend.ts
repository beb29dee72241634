import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import { API_ERROR, type ApiResult } from '../../src/client/api-result'
import { closeServer, openServer } from '../local-server'
import { handlerOf } from './answers/handlers'
import { BackendCall } from './call'
import { ChatServer } from './chat-server'
import { addEmptyFields } from './empty-fields'
import { type BrokenAnswer, Faults } from './faults'
import { decodeParameters, type RequestParameters } from './parameters'
import { cookieChangeHeaders } from './phone-cookies'
import { Refusal } from './refusal'
import { completeResourceUrls, findResource } from './resources'
import { type FoundOperation, findOperation, type OperationName } from './router'
import { applyStaffRequest, staffPageData } from './staff-page'
import { Database } from './state/database'
import { readCookies, type Session, Sessions } from './state/sessions'

export interface BackendOptions {
  /** Returns the time at the stores. A test that needs a certain day or hour sets it. */
  now?: () => Date
}

/** A request that the backend received, with its answer. */
interface ReceivedRequest {
  /** Undefined if no operation has this address. */
  operation?: OperationName
  method: string
  /** Relative to `/api/v1/`. */
  path: string
  parameters: RequestParameters
  cookies: Record<string, string>
  /** Undefined until the request is answered, and if its connection was dropped. */
  status?: number
  answer?: ApiResult
}

const API_PATH = '/api/v1/'
/** The staff page, on which a store answers shoppers' chats, gets its data from here. */
const STAFF_DATA_PATH = '/counter'
/** The simulated phone reads and changes cookies with requests to this address. */
const PHONE_COOKIES_PATH = '/phone-cookies'

/**
 * A page of the backend that the shopper opens to allow its cookies. Some browsers accept a site's
 * cookies in a frame only after the shopper has visited that site.
 */
const COOKIE_PAGE = {
  path: 'cookie_status/enable',
  text: '<!doctype html><title>Cookies</title><p>Cookies are on. You can close this window.',
}

/**
 * A request for an order's total has the whole order in its address, which can be longer than Node
 * allows by default.
 */
const MAX_ADDRESS_BYTES = 1024 * 1024

/**
 * A small replacement for the platform's backend, for development and tests: a server that keeps its
 * stores and shoppers in memory.
 *
 *     const backend = new Backend()
 *     const origin = await backend.listen()
 *     backend.faults.refuse('getTotal', { result: 13, description: 'Too far.' })
 *     backend.requests.filter(({ operation }) => operation === 'getTotal')
 *     await backend.close()
 */
export class Backend {
  /** The stores' data. A test may read and change it. */
  readonly database = new Database()
  readonly faults = new Faults()
  /** The chat between shoppers and stores. */
  readonly chat: ChatServer
  /** All requests below `API_PATH`, the oldest first. */
  readonly requests: ReceivedRequest[] = []
  /**
   * Turns a drawing, like a product's, into a JPEG, because real stores have photographs. If this function
   * is missing, pages get the drawings as SVG.
   */
  convertToJpeg?: (drawing: string) => Promise<Buffer>
  /** The backend's own origin, known once `listen` has started the server. */
  origin = ''

  private readonly sessions = new Sessions()
  private readonly server: Server
  private readonly now: () => Date

  constructor({ now = () => new Date() }: BackendOptions = {}) {
    this.now = now
    this.server = createServer({ maxHeaderSize: MAX_ADDRESS_BYTES }, (request, response) => {
      this.respond(request, response).catch(error => {
        console.error(error)
        if (response.headersSent) response.destroy()
        else response.writeHead(500).end()
      })
    })
    this.chat = new ChatServer(this.server, this.database, () => this.origin)
  }

  /** Starts the server, at a free port unless one is given, and returns its origin. */
  async listen(port = 0): Promise<string> {
    this.origin = await openServer(this.server, port)
    return this.origin
  }

  async close(): Promise<void> {
    this.faults.heal()
    this.chat.closeConnections()
    await closeServer(this.server)
  }

  private async respond(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '/', `http://${request.headers.host}`)
    allowLocalPages(request, response)
    if (request.method === 'OPTIONS') return void response.writeHead(204).end()
    if (url.pathname.startsWith(API_PATH)) return this.answerOperation(request, response, url)
    if (url.pathname === STAFF_DATA_PATH) {
      if (request.method === 'POST')
        applyStaffRequest(this.database, this.chat, decodeParameters(await readBody(request)))
      response.setHeader('Content-Type', 'application/json')
      return void response.end(JSON.stringify(staffPageData(this.database, this.chat)))
    }
    if (url.pathname === PHONE_COOKIES_PATH) {
      const cookies = readCookies(request.headers.cookie)
      if (request.method === 'POST') {
        const change = decodeParameters(await readBody(request))
        response.setHeader('Set-Cookie', cookieChangeHeaders(cookies, change))
      }
      response.setHeader('Content-Type', 'application/json')
      return void response.end(JSON.stringify(cookies))
    }
    const resource = findResource(url, this.database)
    if (!resource) return void response.writeHead(404).end('There is nothing here.')
    const isPhotograph = /^\/pictures\/(product|shelf|banner|event|club|storefront)\//.test(
      url.pathname,
    )
    const photograph = isPhotograph && (await this.convertToJpeg?.(resource.text))
    response.writeHead(200, {
      'Content-Type': photograph ? 'image/jpeg' : resource.type,
      'Cache-Control': 'public, max-age=86400',
    })
    response.end(photograph || resource.text)
  }

  private async answerOperation(request: IncomingMessage, response: ServerResponse, url: URL) {
    const method = request.method ?? 'GET'
    const path = url.pathname.slice(API_PATH.length)
    const encoded = [url.search.slice(1), await readBody(request)].filter(Boolean).join('&')
    const parameters = decodeParameters(encoded)
    const cookies = readCookies(request.headers.cookie)
    const found = findOperation(method, path, parameters)
    const received: ReceivedRequest = { operation: found?.name, method, path, parameters, cookies }
    this.requests.push(received)
    const session = this.sessions.findOrCreateSession(cookies)
    if (path === COOKIE_PAGE.path) {
      response.setHeader('Set-Cookie', this.sessions.issueCookieHeaders(session, cookies))
      response.setHeader('Content-Type', 'text/html')
      return sendAnswer(received, response, 200, COOKIE_PAGE.text)
    }
    if (!found) return sendAnswer(received, response, 404, 'There is no such operation.')

    const { delayMs, fixedAnswer, broken, held } = this.faults.faultOf(found.name)
    if (delayMs) await sleep(delayMs)
    const isUnreadable = broken !== undefined && broken !== 'dropped'
    if (!isUnreadable)
      received.answer = fixedAnswer ?? this.performOperation(found, received, session)
    const newCookies = this.sessions.issueCookieHeaders(session, cookies)
    await held?.waitForRelease()
    if (broken === 'dropped') return void request.socket.destroy()
    if (isUnreadable) return sendAnswer(received, response, ...unreadableAnswer(broken))

    response.setHeader('Set-Cookie', newCookies)
    response.setHeader('Content-Type', 'application/json')
    const written = addEmptyFields(structuredClone(received.answer), {
      merchant: this.database.stores,
    })
    sendAnswer(received, response, 200, completeResourceUrls(JSON.stringify(written), url.origin))
  }

  private performOperation(
    found: FoundOperation,
    { parameters, cookies }: ReceivedRequest,
    session: Session,
  ): ApiResult {
    const call = new BackendCall(
      this.database,
      session,
      this.now(),
      parameters,
      '_Orvix_session' in cookies,
      found.pathValues,
    )
    try {
      // The answer is a copy: a test may hold it back while other requests change the database.
      return { result: API_ERROR.success, data: structuredClone(handlerOf(found.name)(call)) }
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      const { result, description, errors } = error
      return { result, description, errors }
    }
  }
}

function sendAnswer(
  received: ReceivedRequest,
  response: ServerResponse,
  status: number,
  text: string,
): void {
  received.status = status
  response.writeHead(status).end(text)
}

function unreadableAnswer(
  broken: Exclude<BrokenAnswer, 'dropped'>,
): [status: number, text: string] {
  if (typeof broken === 'number') return [broken, '']
  return [200, broken === 'empty' ? '' : '<!doctype html><title>Down for maintenance</title>']
}

async function readBody(request: IncomingMessage): Promise<string> {
  const pieces: Buffer[] = []
  for await (const piece of request) pieces.push(piece)
  return Buffer.concat(pieces).toString()
}

/** Lets only pages from this machine send requests with cookies and read the answers. */
function allowLocalPages(request: IncomingMessage, response: ServerResponse): void {
  response.setHeader('Vary', 'Origin')
  const { origin } = request.headers
  if (!origin || !/^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(origin)) return
  response.setHeader('Access-Control-Allow-Origin', origin)
  response.setHeader('Access-Control-Allow-Credentials', 'true')
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST, DELETE')
  response.setHeader('Access-Control-Allow-Headers', 'Content-Type')
  // A browser may block the backend's cookies in a frame on a merchant's page. If the shopper has
  // allowed them, this header makes the browser send the request again with its cookies.
  response.setHeader('Activate-Storage-Access', `retry; allowed-origin="${origin}"`)
}
