/**
 * Keeps a button that is tapped twice from doing its work twice: a second call gets the pending answer of the
 * first, even if its arguments differ. (Orders compare them: see `OrderPlacement`.)
 *
 * If the next screen opens after the work, open it within `work`. Otherwise a tap just before that screen
 * appears would start the work again.
 */
export function joinRepeatedCalls<Arguments extends unknown[], Answer>(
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
