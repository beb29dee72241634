/**
 * Keeps answers, so that each question is asked only once, even while its answer is pending. An answer
 * is null if asking failed, and undefined if it was refused: neither is kept.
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
