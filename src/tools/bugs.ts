/**
 * Tells mistakes of ours from refusals and lost connections, which are nobody's mistake. A bug is thrown
 * as a `TypeError` or the like: its message is no text for a shopper, and belongs into the console.
 */
const TECHNICAL = /^(Type|Reference|Range|Syntax|URI|Internal|PellmoraSDK)Error$/
/**
 * What browsers also tell as a `TypeError`: a request got lost (Safari then gives no stack), or the
 * merchant's page has a policy against our scripts.
 */
const OUTSIDE =
  /^(Failed to fetch|NetworkError|network error|Load failed)|document requires 'Trusted/
/** Messages that quote nothing but code. Others may quote what a shopper has typed. */
const QUOTES_CODE =
  /^(PellmoraSDKError|\w+: (Cannot (read|set|destructure) |can't access |Can't find variable|Maximum call|too much|[\w$.[\]]+ is (not (a function|an object|defined|iterable)|undefined|null)\b))/
/** A line of a stack, up to the address of its script, and where in it. */
const PLACE = /^(.*?)(?:[?#].*)?(:\d+:\d+\)?)$/

/** A bug shows up once, however many hear of its failure. */
const told = new WeakSet<object>()
const listeners = new Set<(bug: string) => void>()

/** Whether the message of a failure is for developers only. Failures of other windows have no stack. */
export function isTechnical(failure: unknown): boolean {
  return TECHNICAL.test(Object(failure).name)
}

/** For failures of any kind: writes those to the console that are bugs. */
export function logIfBug(failure: unknown): undefined {
  const { message, stack } = Object(failure) as Partial<Error>
  if (isTechnical(failure) && stack && !OUTSIDE.test(message ?? '')) logBug(failure)
}

/** For what only a bug can be, like a view that fails to draw. */
export function logBug(failure: unknown) {
  const error = Object(failure)
  if (told.has(error)) return
  told.add(error)
  const bug = describe(error)
  console.error(`pellmora-widget: Bug: ${bug}`)
  for (const listener of listeners) listener(bug)
}

/** Hears of every bug that is logged in this window, in words that name nothing of the shopper. */
export function onBug(listener: (bug: string) => void) {
  listeners.add(listener)
}

function describe({ name = 'Error', message, stack }: Partial<Error>) {
  const title = `${name}: ${message}`
  const places = String(stack)
    .split('\n')
    .flatMap(line => PLACE.exec(line)?.slice(1).join('') ?? [])
  return [QUOTES_CODE.test(title) ? title : name, ...places.slice(0, 10)].join('\n')
}
