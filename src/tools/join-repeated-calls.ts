/**
 * Keeps a button that is tapped twice from doing its work twice. While a call is pending, a second call starts
 * nothing and gets the answer of the first, even if the arguments differ.
 *
 * If `work` leads to another screen, it must also open that screen. Otherwise a tap just before the screen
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
