import { announceChange } from './changes'
import { removeNulls } from './remove-nulls'

/** What `packAnswer` has made. Windows of an older build answer with the thing itself. */
export async function unpackAnswer<Answer>(answer: Answer | Blob): Promise<Answer> {
  if (!(answer instanceof Blob)) return answer
  const whole = JSON.parse(await answer.text())
  removeNulls(whole)
  // Its arrival was told long before.
  queueMicrotask(announceChange)
  return whole
}
