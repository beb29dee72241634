/**
 * Keeps a button that is tapped twice from doing its work twice: a second call gets the pending answer of
 * the first, even if its arguments differ. (Orders compare them: see `Placement`.)
 *
 * The change to the next screen belongs into the work. Otherwise a tap between the answer and that screen
 * would start the work again.
 */
export function singleFlight<Arguments extends unknown[], Answer>(
  work: (...args: Arguments) => Promise<Answer>,
): (...args: Arguments) => Promise<Answer> {
  let pending: Promise<Answer> | undefined
  return (...args) => {
    pending ??= work(...args).finally(() => {
      pending = undefined
    })
    return pending
  }
}
