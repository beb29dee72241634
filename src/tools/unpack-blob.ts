import { announceChange } from './changes'
import { removeNulls } from './remove-nulls'

/**
 * Reads an answer that `packIntoBlob` has packed. Windows of an older build send answers unpacked: those are
 * returned as they are.
 */
export async function unpackBlob<Answer>(answer: Answer | Blob): Promise<Answer> {
  if (!(answer instanceof Blob)) return answer
  const unpacked = JSON.parse(await answer.text())
  removeNulls(unpacked)
  // The screens were drawn when the packed answer arrived. Now they must be drawn again with its content.
  queueMicrotask(announceChange)
  return unpacked
}
