import { logIfBug } from '../tools/bugs'
import { announceChange } from '../tools/changes'
import { channel } from './channel'
import { errorLog, log } from './page/log'
import { pellmoraWidget } from './pellmora-widget'
import type { RemoteFunctions } from './remote-functions'
import { generateUniqueId } from './unique-id'

export type RemoteName = keyof RemoteFunctions

type Argument<Name extends RemoteName> = Parameters<RemoteFunctions[Name]>[0]
type Answer<Name extends RemoteName> = ReturnType<RemoteFunctions[Name]>

/** One frame of this window's, by its element, or this window itself (true). */
export type CallTarget = HTMLIFrameElement | boolean
/** Who is answered: one of these alone, or this window with all its frames, but not the page around it. */
type Asker = CallTarget | 'pageAndFrames'

/** Nothing has to be given where the function takes nothing. */
type CallArguments<Name extends RemoteName> =
  undefined extends Argument<Name>
    ? [argument?: Argument<Name>, to?: CallTarget]
    : [argument: Argument<Name>, to?: CallTarget]

export type Handler<Name extends RemoteName> = (
  argument: Argument<Name>,
) => Answer<Name> | Promise<Answer<Name>>

export type Handlers<Names extends RemoteName> = { [Name in Names]: Handler<Name> }

interface RemoteRequest {
  inner_data?: unknown
  request_id: string
}

/**
 * Calls a function in the windows that this one speaks to, or in the one that is given. The first
 * answer counts, be it a failure. Without a handler anywhere the promise stays open.
 */
export function call<Name extends RemoteName>(
  name: Name,
  ...[argument, to]: CallArguments<Name>
): Promise<Answer<Name>> {
  log(`Calling the function '${name}' with:`)
  return new Promise((resolve, reject) => {
    const id = generateUniqueId()
    const success = `${name}_response_${id}`
    const failure = `${success}_error`
    const settleWith = (settle: (data: never) => void) => (data: unknown) => {
      channel().removeListener(success)
      channel().removeListener(failure)
      pellmoraWidget.sdkMail?.answered(id)
      settle(data as never)
      queueMicrotask(announceChange)
    }
    channel().addListener(success, settleWith(resolve))
    channel().addListener(failure, settleWith(reject))
    try {
      request(name, id, argument, to)
    } catch (error) {
      errorLog(`Failed calling the function '${name}':`, error)
      reject(error)
    }
  })
}

/** The same for news that nobody has to hear, and whose answer, if there is one, nobody waits for. */
export function callOneWay<Name extends RemoteName>(
  name: Name,
  ...[news, to]: CallArguments<Name>
) {
  request(name, generateUniqueId(), news, to)
}

function request(name: RemoteName, request_id: string, inner_data: unknown, to?: CallTarget) {
  channel().post(`${name}_request`, { inner_data, request_id } satisfies RemoteRequest, to)
}

/**
 * Answers calls of a function, of the window itself and of all that it hears, or of one frame or
 * none (true) among those. Write handlers as async functions: one that throws at once answers an
 * empty success, on which the start of every page relies.
 */
export function register<Name extends RemoteName>(
  name: Name,
  handler: Handler<Name>,
  from?: Asker,
) {
  channel().addListener(`${name}_request`, (data, asker) => {
    const request = data as RemoteRequest | undefined
    const frame = typeof from === 'object' && from.contentWindow
    const isOwn = asker === frame || (from === 'pageAndFrames' && asker !== window.parent)
    const isOther = from && !isOwn && asker !== window
    if (!request?.request_id || isOther) return
    const answer = (kind: '' | '_error', value?: unknown) => {
      try {
        channel().reply(asker, `${name}_response_${request.request_id}${kind}`, value)
      } catch (error) {
        errorLog(`The answer of '${name}' cannot leave this window:`, error)
      }
      queueMicrotask(announceChange)
    }
    let result: unknown
    try {
      result = handler(request.inner_data as Argument<Name>)
    } catch (error) {
      errorLog(`An error was raised in '${name}':`, error)
    }
    if (!isPromise(result)) return answer('', result)
    result.then(
      value => answer('', value),
      reason => {
        logIfBug(reason)
        answer('_error', asRecord(reason))
      },
    )
  })
}

/** For merchants' own code, which means with `true` that the page itself may ask as well as its frames. */
export function registerOnPage<Name extends RemoteName>(
  name: Name,
  handler: Handler<Name>,
  answersPage?: boolean,
) {
  register(name, handler, answersPage && 'pageAndFrames')
}

export function asRemoteFunction<Name extends RemoteName>(name: Name) {
  return () => call(name, ...([] as unknown as CallArguments<Name>))
}

/** Hands calls of one frame on to the others: the only way from frame to frame. */
export function defineForwarder(name: RemoteName) {
  register(name, argument => {
    // Without frames the call would come straight back here, for ever.
    if (!pellmoraWidget.iframes.length) return new Promise<never>(() => {})
    return call(name, ...([argument] as CallArguments<RemoteName>)) as Promise<never>
  })
}

function isPromise(value: unknown): value is PromiseLike<unknown> {
  return typeof (value as PromiseLike<unknown> | undefined)?.then === 'function'
}

/** Errors of our own kinds would lose their name on the way. */
function asRecord(reason: unknown) {
  return reason instanceof Error ? { name: reason.name, message: reason.message } : reason
}
