/**
 * Tells mistakes of ours from refusals and lost connections, which are nobody's mistake. A bug is thrown
 * as a `TypeError` or the like: its message is no text for a shopper, and belongs into the console.
 */
const TECHNICAL = /^(Type|Range|Reference|Syntax|URI|Internal|PellmoraSDK)Error$/
/**
 * What browsers also tell as a `TypeError`: a request got lost (Safari then gives no stack), or the
 * merchant's page has a policy against our scripts.
 */
const OUTSIDE = /^(Failed to fetch|network ?error|Load failed)|'Trusted/i
/** Messages that quote nothing but code. Others may quote what a shopper has typed. */
const QUOTES_CODE =
  /^[^"]*( of undefined | not (a function|an object|defined|iterable))|^(can't access|SDK) /
/** Where in which script, with the function's name and without what a page's address may hold. */
const PLACES = /\S* ?[(@ ]https?:[^?#\s]+:\d+:\d+/g

/** A bug shows up once, however many hear of its failure. */
const told = new WeakSet<object>()
const listeners = new Set<(bug: string) => void>()

/** Whether the message of a failure is for developers only. Failures of other windows have no stack. */
export function isTechnical(failure: unknown): boolean {
  return TECHNICAL.test(Object(failure).name)
}

/** For failures of any kind: writes those to the console that are bugs. */
export function logIfBug(failure: unknown): undefined {
  const { message, stack } = Object(failure)
  if (isTechnical(failure) && stack && !OUTSIDE.test(message)) logBug(failure)
}

/** For what only a bug can be, like a view that fails to draw. */
export function logBug(failure: unknown) {
  const error = Object(failure)
  if (told.has(error)) return
  told.add(error)
  const { name, message, stack } = error
  const title = QUOTES_CODE.test(message) ? `${name}: ${message}` : name
  const bug = [title, ...(String(stack).match(PLACES) ?? [])].join('\n')
  console.error(`pellmora-widget: Bug: ${bug}`)
  for (const listener of listeners) listener(bug)
}

/** Hears of every bug that is logged in this window, in words that name nothing of the shopper. */
export function onBug(listener: (bug: string) => void) {
  listeners.add(listener)
}
