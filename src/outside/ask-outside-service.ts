import { redrawAfterAnswer } from './with-redraw'

const TIMEOUT_MS = 15_000

/**
 * Asks other companies' code, and draws our page again after the answer. With a `timeoutText`, the promise
 * fails with that text after 15 seconds. Leave it out if the shopper has to do something first, like
 * signing in.
 */
export function askOutsideService<Answer>(
  question: (resolve: (answer: Answer) => void, reject: (reason: unknown) => void) => void,
  timeoutText?: string,
): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const answer = new Promise<Answer>((resolve, reject) => {
    if (timeoutText) timer = setTimeout(() => reject(new Error(timeoutText)), TIMEOUT_MS)
    question(resolve, reject)
  })
  return redrawAfterAnswer(answer.finally(() => clearTimeout(timer)))
}

/** Like `askOutsideService`, for a promise that other companies' code has already returned. */
export function withAnswerTimeout<Answer>(
  answer: PromiseLike<Answer>,
  timeoutText: string,
): Promise<Answer> {
  return askOutsideService((resolve, reject) => void answer.then(resolve, reject), timeoutText)
}
