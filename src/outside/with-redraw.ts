import { announceChange } from '../tools/changes'

/** Wraps a listener that another company's script calls. Our page is drawn again after each call. */
export function withRedraw<Given extends unknown[]>(listener: (...given: Given) => void) {
  return (...given: Given) => {
    listener(...given)
    announceChange()
  }
}

/**
 * Returns `answer` itself. If it is a promise, our page is drawn again when the promise has settled and the
 * code that waits for it has run.
 */
export function redrawAfterAnswer<Answer>(answer: Answer): Answer {
  const redraw = () => setTimeout(announceChange)
  Promise.resolve(answer).then(redraw, redraw)
  return answer
}
