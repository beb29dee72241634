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
 * The window to which a call goes:
 * - an element: the frame with this element;
 * - `true`: this window itself;
 * - `false`: on a merchant's page all our frames, and in a frame the page around it.
 */
export type CallTarget = HTMLIFrameElement | boolean

/**
 * Who may call a function: only this window (`true`), or also one frame (its `<iframe>` element), all frames
 * (`'pageAndFrames'`), or every window that can send us messages (`false`).
 */
type AllowedCaller = CallTarget | 'pageAndFrames'

/** What `call` gets after the name of a remote function: the argument for that function, and the window. */
type CallArguments<Name extends RemoteName> =
  undefined extends Argument<Name>
    ? [argument?: Argument<Name>, to?: CallTarget]
    : [argument: Argument<Name>, to?: CallTarget]

export type Handler<Name extends RemoteName> = (
  argument: Argument<Name>,
) => Answer<Name> | Promise<Answer<Name>>

export type Handlers<Names extends RemoteName> = { [Name in Names]: Handler<Name> }

interface RemoteRequest {
  /** The argument for the called function. */
  inner_data?: unknown
  request_id: string
}

/** A function that other windows have registered under this name. */
export class RemoteFunction<Name extends RemoteName> {
  constructor(readonly name: Name) {}

  call(...[argument, to]: CallArguments<Name>): Promise<Answer<Name>> {
    const { name } = this
    log(`Calling the function '${name}' with:`)
    const id = generateUniqueId()
    const answer = waitForAnswer(name, id)
    try {
      postCall(name, id, argument, to)
    } catch (error) {
      errorLog(`Failed calling the function '${name}':`, error)
      return Promise.reject(error)
    }
    return answer as Promise<Answer<Name>>
  }
}

/**
 * This is a function of its own so that its listeners don't keep the call's argument in memory: many calls never get an
 * answer.
 */
function waitForAnswer(name: RemoteName, id: string) {
  return new Promise((resolve, reject) => {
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
  })
}

/** The functions that this window has called, by their names. Merchants' code can call them, too. */
export const functions: { [Name in RemoteName]?: RemoteFunction<Name> } = {}

/**
 * Calls a function that another window has registered: `await call('SDK_getMerchant', id)`. If several
 * windows answer, the first answer counts. If no window has registered the function, the promise never
 * settles.
 */
export function call<Name extends RemoteName>(
  name: Name,
  ...args: CallArguments<Name>
): Promise<Answer<Name>> {
  const called = functions as Record<string, RemoteFunction<Name>>
  called[name] ??= new RemoteFunction(name)
  return called[name].call(...args)
}

/** Calls a function in another window without waiting for an answer: perhaps no window has this function. */
export function callOneWay<Name extends RemoteName>(
  name: Name,
  ...[argument, to]: CallArguments<Name>
) {
  postCall(name, generateUniqueId(), argument, to)
}

function postCall(name: RemoteName, request_id: string, inner_data: unknown, to?: CallTarget) {
  channel().post(`${name}_request`, { inner_data, request_id } satisfies RemoteRequest, to)
}

/**
 * Lets other windows call a function of this window. `from` limits which windows can do that.
 *
 * The caller learns of an error only if the handler is an async function. If any other function throws, the
 * error is logged, and the caller gets `undefined`.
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
    // Without this constant, an answer that never comes would keep the whole request in memory.
    const { request_id } = request
    const answer = (kind: '' | '_error', value?: unknown) => {
      try {
        channel().reply(asker, `${name}_response_${request_id}${kind}`, value)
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
        answer('_error', errorToRecord(reason))
      },
    )
  })
}

/**
 * Lets our frames call a function of merchants' own code. With `refusesParent`, a site that shows the
 * merchant's page in a frame can't call the function.
 */
export function registerMerchantFunction<Name extends RemoteName>(
  name: Name,
  handler: Handler<Name>,
  refusesParent?: boolean,
) {
  register(name, handler, refusesParent && 'pageAndFrames')
}

/** Creates a function that calls the function `name` in another window, without an argument. */
export function asRemoteFunction<Name extends RemoteName>(name: Name) {
  return () => call(name, ...([] as unknown as CallArguments<Name>))
}

/** Makes this page pass on a frame's calls to all frames, because frames can't reach each other. */
export function defineForwarder(name: RemoteName) {
  register(name, argument => {
    // Without frames, `call` sends to this page itself, which would pass the call on again, endlessly.
    if (!pellmoraWidget.iframes.length) return new Promise<never>(() => {})
    return call(name, ...([argument] as CallArguments<RemoteName>)) as Promise<never>
  })
}

function isPromise(value: unknown): value is PromiseLike<unknown> {
  return typeof (value as PromiseLike<unknown> | undefined)?.then === 'function'
}

/**
 * Turns an error into a plain record. Browsers can copy errors to other windows, but change names like
 * "OutOfStockError" to "Error".
 */
function errorToRecord(reason: unknown) {
  return reason instanceof Error ? { name: reason.name, message: reason.message } : reason
}
