import { changed } from '../tools/changes'

/** Somebody else's code calls back at its own time: what that changed is drawn. */
export function heard<Given extends unknown[]>(listener: (...given: Given) => void) {
  return (...given: Given) => {
    listener(...given)
    changed()
  }
}

/** What an answer changed is drawn, too, once it has been handed over. */
export function answered<Answer>(answer: Answer): Answer {
  const handedOver = () => setTimeout(changed)
  Promise.resolve(answer).then(handedOver, handedOver)
  return answer
}
