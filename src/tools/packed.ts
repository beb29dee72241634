import { changed } from './changes'

/**
 * A long answer on its way from frame to frame. Browsers need tens of milliseconds for a message of
 * more than 16 kB, in each window that reads it; a Blob is handed on as it is.
 */
export function packed(answer: unknown): Blob {
  return new Blob([JSON.stringify(answer)])
}

/** Windows of an older build answer with the thing itself. */
export async function unpacked<Answer>(answer: Answer | Blob): Promise<Answer> {
  if (!(answer instanceof Blob)) return answer
  const whole = JSON.parse(await answer.text())
  // Its arrival was told long before.
  queueMicrotask(changed)
  return whole
}
