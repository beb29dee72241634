import { redrawAfterAnswer } from './with-redraw'

const LIMIT = 15_000

/**
 * A question to somebody else's code. Given words for silence, it counts as failed with them when
 * no answer has come in time; without them it may take as long as a shopper needs.
 */
export function askOutside<Answer>(
  question: (resolve: (answer: Answer) => void, reject: (reason: unknown) => void) => void,
  silence?: string,
): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const answer = new Promise<Answer>((resolve, reject) => {
    if (silence) timer = setTimeout(() => reject(new Error(silence)), LIMIT)
    question(resolve, reject)
  })
  return redrawAfterAnswer(answer.finally(() => clearTimeout(timer)))
}

/** The same for a question that has been asked already. */
export function failIfSilent<Answer>(
  answer: PromiseLike<Answer>,
  silence: string,
): Promise<Answer> {
  return askOutside((resolve, reject) => void answer.then(resolve, reject), silence)
}
