/** What comes of some work, or nothing when it fails or takes longer. */
export function within<Outcome>(
  milliseconds: number,
  work: Promise<Outcome>,
): Promise<Outcome | undefined> {
  return new Promise(resolve => {
    const none = () => resolve(undefined)
    const timer = setTimeout(none, milliseconds)
    work.then(resolve, none).finally(() => clearTimeout(timer))
  })
}
