import { redrawAfterAnswer } from './with-redraw'

const TIMEOUT_MS = 15_000

/**
 * Asks another company's code, which answers by callbacks, and returns a promise of the answer. Our page is
 * then drawn again. With a `timeoutText`, the promise fails with this text after 15 seconds. Leave the text out
 * if the shopper has to do something first, like signing in.
 */
export function askOutsideService<Answer>(
  ask: (resolve: (answer: Answer) => void, reject: (reason: unknown) => void) => void,
  timeoutText?: string,
): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const answer = new Promise<Answer>((resolve, reject) => {
    if (timeoutText) timer = setTimeout(() => reject(new Error(timeoutText)), TIMEOUT_MS)
    ask(resolve, reject)
  })
  return redrawAfterAnswer(answer.finally(() => clearTimeout(timer)))
}

/** Fails with `timeoutText` if the promise of another company's code isn't settled after 15 seconds. */
export function withAnswerTimeout<Answer>(
  answer: PromiseLike<Answer>,
  timeoutText: string,
): Promise<Answer> {
  return askOutsideService((resolve, reject) => void answer.then(resolve, reject), timeoutText)
}
