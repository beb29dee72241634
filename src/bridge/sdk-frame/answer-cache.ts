/**
 * Keeps answers, so that each request is sent only once, even if many callers ask at the same moment. `get`
 * returns null if `ask` failed, and undefined if `ask` found nothing. The next call then asks again.
 */
export class AnswerCache<Answer> {
  private readonly answers = new Map<string, Promise<Answer | null | undefined>>()

  get(key: string, ask: () => Promise<Answer | undefined>) {
    const cached = this.answers.get(key)
    if (cached) return cached
    const discard = (answer: null | undefined) => {
      this.answers.delete(key)
      return answer
    }
    const answer = ask().then(
      found => (found === undefined ? discard(undefined) : found),
      () => discard(null),
    )
    this.answers.set(key, answer)
    return answer
  }

  clear() {
    this.answers.clear()
  }
}
