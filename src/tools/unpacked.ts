import { changed } from './changes'
import { takeNullsOut } from './without-nulls'

/** What `packed` has made. Windows of an older build answer with the thing itself. */
export async function unpacked<Answer>(answer: Answer | Blob): Promise<Answer> {
  if (!(answer instanceof Blob)) return answer
  const whole = JSON.parse(await answer.text())
  takeNullsOut(whole)
  // Its arrival was told long before.
  queueMicrotask(changed)
  return whole
}
