import { type ApiResult, succeeded } from './api-result'

/**
 * Resolves to the data of an answer. If the backend refuses, this throws the whole answer, or the error that
 * `failure` makes of that answer.
 */
export async function dataOrThrow<Data>(
  pending: Promise<ApiResult<Data>>,
  failure: (refusal: ApiResult<Data>) => unknown = refusal => refusal,
): Promise<Data | undefined> {
  const answer = await pending
  if (!succeeded(answer)) throw failure(answer)
  return answer.data
}

/**
 * Makes the `failure` for `dataOrThrow`: an error text for the shopper that ends with the backend's reason,
 * like "Failed creating a new user: The code is wrong."
 */
export function appendReasonTo(text: string): (refusal: ApiResult) => string {
  return ({ description }) => `${text}: ${description ?? ''}`
}
