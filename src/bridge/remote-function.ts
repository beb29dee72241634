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

/**
 * Where a call goes: to one of this window's frames (given by its element), to this window itself (`true`),
 * or to all neighbours (`false`). The neighbours of a merchant's page are its frames, and a frame's only
 * neighbour is its parent window.
 */
export type CallTarget = HTMLIFrameElement | boolean
/**
 * The windows whose calls a handler answers. `pageAndFrames` is this window and its frames, but not its
 * parent.
 */
type AllowedCaller = CallTarget | 'pageAndFrames'

/**
 * The arguments of `call` after the function's name. A function without an argument can be called by its name
 * alone.
 */
type CallArguments<Name extends RemoteName> =
  undefined extends Argument<Name>
    ? [argument?: Argument<Name>, to?: CallTarget]
    : [argument: Argument<Name>, to?: CallTarget]

export type Handler<Name extends RemoteName> = (
  argument: Argument<Name>,
) => Answer<Name> | Promise<Answer<Name>>

export type Handlers<Names extends RemoteName> = { [Name in Names]: Handler<Name> }

interface RemoteRequest {
  /** The argument of the call. */
  inner_data?: unknown
  request_id: string
}

/**
 * Calls a function that another window has registered: `await call('SDK_getMerchant', id)`.
 *
 * The request goes to all neighbours of this window, or only to the window `to`. The first answer counts,
 * even if it is a failure. If no window has a handler, the promise never settles.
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
      pellmoraWidget.sdkQueue?.removeAnswered(id)
      settle(data as never)
      queueMicrotask(announceChange)
    }
    channel().addListener(success, settleWith(resolve))
    channel().addListener(failure, settleWith(reject))
    try {
      postRequest(name, id, argument, to)
    } catch (error) {
      errorLog(`Failed calling the function '${name}':`, error)
      reject(error)
    }
  })
}

/** Calls a function without waiting for an answer, because possibly no window has a handler for it. */
export function callOneWay<Name extends RemoteName>(
  name: Name,
  ...[argument, to]: CallArguments<Name>
) {
  postRequest(name, generateUniqueId(), argument, to)
}

function postRequest(name: RemoteName, request_id: string, inner_data: unknown, to?: CallTarget) {
  channel().post(`${name}_request`, { inner_data, request_id } satisfies RemoteRequest, to)
}

/**
 * Lets other windows call a function: this window's frames and its parent window. With `from`, only this
 * window (`true`), or this window and one frame (its element), can call it.
 *
 * Write handlers as async functions: if they throw, the call fails. If a plain function throws, the call
 * succeeds with `undefined`, and the start of every page relies on that.
 */
export function register<Name extends RemoteName>(
  name: Name,
  handler: Handler<Name>,
  from?: AllowedCaller,
) {
  channel().addListener(`${name}_request`, (data, asker) => {
    const request = data as RemoteRequest | undefined
    const frame = typeof from === 'object' && from.contentWindow
    const isAllowedFrame = asker === frame || (from === 'pageAndFrames' && asker !== window.parent)
    const isRefused = from && !isAllowedFrame && asker !== window
    if (!request?.request_id || isRefused) return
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

/**
 * `register` for merchants' own code. With `refusesParent` the function answers this page and its frames, but
 * not a parent window of this page.
 */
export function registerForMerchantCode<Name extends RemoteName>(
  name: Name,
  handler: Handler<Name>,
  refusesParent?: boolean,
) {
  register(name, handler, refusesParent && 'pageAndFrames')
}

/** Creates a function that makes this call without an argument. */
export function asRemoteFunction<Name extends RemoteName>(name: Name) {
  return () => call(name, ...([] as unknown as CallArguments<Name>))
}

/** Passes calls of one frame on to all frames of this page, as frames can't reach each other. */
export function defineForwarder(name: RemoteName) {
  register(name, argument => {
    // A page without frames would send the call to itself, endlessly.
    if (!pellmoraWidget.iframes.length) return new Promise<never>(() => {})
    return call(name, ...([argument] as CallArguments<RemoteName>)) as Promise<never>
  })
}

function isPromise(value: unknown): value is PromiseLike<unknown> {
  return typeof (value as PromiseLike<unknown> | undefined)?.then === 'function'
}

/**
 * Turns an error into a plain record: browsers copy errors to another window without the names of our own
 * classes.
 */
function asRecord(reason: unknown) {
  return reason instanceof Error ? { name: reason.name, message: reason.message } : reason
}
