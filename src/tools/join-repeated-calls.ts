/**
 * Keeps a button that is tapped twice from doing its work twice. While a call is pending, a second call
 * starts nothing and gets the answer of the first, even if the arguments differ.
 *
 * If `work` opens another screen, its promise must not resolve before that screen shows. Otherwise a second
 * tap could start the work again.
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
