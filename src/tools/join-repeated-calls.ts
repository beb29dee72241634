/**
 * Keeps a button that is tapped twice from doing its work twice: while a call is pending, a second call gets
 * the answer of the first, even if the arguments differ. (For a cart's order, `OrderPlacement` also refuses a
 * second call with another cart.)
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
