import { announceChange } from '../tools/changes'

/** Somebody else's code calls back at its own time: what that changed is drawn. */
export function withRedraw<Given extends unknown[]>(listener: (...given: Given) => void) {
  return (...given: Given) => {
    listener(...given)
    announceChange()
  }
}

/** What an answer changed is drawn, too, once it has been handed over. */
export function redrawAfterAnswer<Answer>(answer: Answer): Answer {
  const handedOver = () => setTimeout(announceChange)
  Promise.resolve(answer).then(handedOver, handedOver)
  return answer
}
