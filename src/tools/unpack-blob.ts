import { announceChange } from './changes'
import { removeNulls } from './remove-nulls'

/**
 * Reads an answer that another window has packed with `packIntoBlob`. Other answers are returned as they are: a
 * window that runs an older version of our code doesn't pack them.
 */
export async function unpackBlob<Answer>(answer: Answer | Blob): Promise<Answer> {
  if (!(answer instanceof Blob)) return answer
  const unpacked = JSON.parse(await answer.text())
  removeNulls(unpacked)
  // The screens were drawn when the packed answer arrived. Now they must be drawn again with its content.
  queueMicrotask(announceChange)
  return unpacked
}
