import { messages } from '../common/message-service'

/** Shows the shopper why a change failed, and then fails for the caller, too. */
export async function showRefusal<Answer>(change: Promise<Answer>): Promise<Answer> {
  try {
    return await change
  } catch (failure) {
    messages().error(failure)
    throw failure
  }
}
