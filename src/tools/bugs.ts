/*
 * Tells bugs from other failures, and logs them. A bug throws a `TypeError` or a similar error. Refusals of
 * the backend and lost connections are no bugs.
 */

const BUG_NAME_PATTERN = /^(Type|Range|Reference|Syntax|URI|Internal|PellmoraSDK)Error$/
/**
 * Messages of a `TypeError` that is no bug: a request was lost (each browser has its own message for that), or
 * the merchant's page has a content policy against our scripts.
 */
const NO_BUG_MESSAGE_PATTERN = /^(Failed to fetch|network ?error|Load failed)|'Trusted/i
/**
 * Error messages that quote only code. Other messages may quote what a shopper has typed, and aren't logged.
 */
const SAFE_MESSAGE_PATTERN =
  /^[^"]*( of undefined | not (a function|an object|defined|iterable))|^(can't access|SDK) /
/**
 * Finds the lines of code in an error's stack. Those in a URL with a query are left out, because the query may
 * hold personal data.
 */
const STACK_PLACE_PATTERN = /\S* ?[(@ ]https?:[^?#\s]+:\d+:\d+/g

/** The bugs that were logged: several callers may handle the same failure, and it must be logged once. */
const loggedBugs = new WeakSet<object>()
const listeners = new Set<(bug: string) => void>()

/**
 * Whether a failure's message is for developers, so that shoppers shouldn't see it. A lost request also has
 * such a message, which comes from the browser.
 */
export function hasDeveloperMessage(failure: unknown): boolean {
  return BUG_NAME_PATTERN.test(Object(failure).name)
}

/** Logs a failure if it is a bug. An error without a stack comes from another window, which has logged it. */
export function logIfBug(failure: unknown): undefined {
  const { message, stack } = Object(failure)
  if (hasDeveloperMessage(failure) && stack && !NO_BUG_MESSAGE_PATTERN.test(message))
    logBug(failure)
}

/** Logs a failure that can only be a bug, like that of a screen that can't be drawn. */
export function logBug(failure: unknown) {
  const error = Object(failure)
  if (loggedBugs.has(error)) return
  loggedBugs.add(error)
  const { name, message, stack } = error
  const title = SAFE_MESSAGE_PATTERN.test(message) ? `${name}: ${message}` : name
  const bug = [title, ...(String(stack).match(STACK_PLACE_PATTERN) ?? [])].join('\n')
  console.error(`pellmora-widget: Bug: ${bug}`)
  for (const listener of listeners) listener(bug)
}

/** Calls the listener for every bug that is logged in this window, with a text without personal data. */
export function onBug(listener: (bug: string) => void) {
  listeners.add(listener)
}
