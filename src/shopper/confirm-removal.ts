/*
 * Asks before something is removed: "Yes" answers true, "Cancel" false, and the removal itself is
 * left to the caller.
 */
import { messages } from '../common/message-service'

export function confirmRemoval(title: string, question: string, css: string) {
  // `confirm` takes the question before the title, the other way round than this function.
  return messages().confirm(question, title, css, [
    { text: 'Cancel', type: 'button-stable', onTap: () => false },
    { text: 'Yes', type: 'button-pellmora-alt', onTap: () => true },
  ])
}
