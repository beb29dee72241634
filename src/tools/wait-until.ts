import { onChange } from './changes'
import { withTimeout } from './with-timeout'

/** Settles as soon as an answer has made it so, or when that takes too long. */
export async function waitUntil(isSo: () => boolean, milliseconds: number): Promise<void> {
  if (isSo()) return
  let end = () => {}
  const made = new Promise<void>(resolve => {
    end = onChange(() => {
      if (isSo()) resolve()
    })
  })
  await withTimeout(milliseconds, made)
  end()
}
