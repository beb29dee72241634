import { type ApiResult, succeeded } from './api-result'

/** The data of an answer. Throws if the backend refuses: the answer, or what `failure` makes of it. */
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
export function withReason(text: string): (refusal: ApiResult) => string {
  return ({ description }) => `${text}: ${description ?? ''}`
}
