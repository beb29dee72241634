import { type ApiResult, succeeded } from './api-result'

/**
 * Resolves to the data of an answer. If the backend refuses, this throws the whole answer, or what
 * `toError` makes of that answer.
 */
export async function dataOrThrow<Data>(
  pending: Promise<ApiResult<Data>>,
  toError: (refusal: ApiResult<Data>) => unknown = refusal => refusal,
): Promise<Data | undefined> {
  const answer = await pending
  if (!succeeded(answer)) throw toError(answer)
  return answer.data
}

/**
 * Creates a `toError` for `dataOrThrow`. It puts `text` before the backend's reason, as in "Failed creating a
 * new user: The code is wrong."
 */
export function createErrorFormatter(text: string): (refusal: ApiResult) => string {
  return ({ description }) => `${text}: ${description ?? ''}`
}
