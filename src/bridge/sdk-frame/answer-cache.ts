/**
 * Answers that are asked for once and kept, also while they are under way. One that fails is null
 * and one that is undefined stands for a refusal: both are asked for again the next time.
 */
export class AnswerCache<Answer> {
  private readonly answers = new Map<string, Promise<Answer | null | undefined>>()

  get(key: string, ask: () => Promise<Answer | undefined>) {
    const kept = this.answers.get(key)
    if (kept) return kept
    const forget = (answer: null | undefined) => {
      this.answers.delete(key)
      return answer
    }
    const answer = ask().then(
      found => (found === undefined ? forget(undefined) : found),
      () => forget(null),
    )
    this.answers.set(key, answer)
    return answer
  }

  clear() {
    this.answers.clear()
  }
}
