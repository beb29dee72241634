import type { ActionParams } from '../bridge/action-table'
import { messages } from './message-service'

const MESSAGE_KINDS = ['error', 'success', 'warning', 'info', 'confirm', 'alert'] as const

/** Shows a message. Custom elements write its `type` with a capital, like "Error". */
export function showMessage({ type, message }: ActionParams['showMessage']) {
  const kind = MESSAGE_KINDS.find(kind => kind === type.toLowerCase())
  if (!kind) throw new Error(`There is no kind of message "${type}"`)
  if (kind === 'error') messages().failure(undefined, message)
  else messages()[kind](message)
}
