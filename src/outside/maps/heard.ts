import { changed } from '../../tools/changes'

/** The maps service calls back at its own time: what that changed is drawn. */
export function heard(listener: () => void) {
  return () => {
    listener()
    changed()
  }
}
