import { messages } from '../common/message-service'

/** Tells the shopper why a change failed, before whoever asked for it hears of it. */
export async function showRefusal<Answer>(change: Promise<Answer>): Promise<Answer> {
  try {
    return await change
  } catch (failure) {
    messages().error(failure)
    throw failure
  }
}
