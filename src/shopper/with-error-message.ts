import { messages } from '../common/message-service'

/** Waits for a request. If the request fails, the shopper sees why, and the caller still gets the error. */
export async function withErrorMessage<Answer>(request: Promise<Answer>): Promise<Answer> {
  try {
    return await request
  } catch (failure) {
    messages().failure(failure)
    throw failure
  }
}
