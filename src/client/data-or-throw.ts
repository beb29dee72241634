import { type ApiResult, succeeded } from './api-result'

/** The data of an answer. A refusal becomes a failure: the answer itself, or what is made of it. */
export async function dataOrThrow<Data>(
  pending: Promise<ApiResult<Data>>,
  failure: (refusal: ApiResult<Data>) => unknown = refusal => refusal,
): Promise<Data | undefined> {
  const answer = await pending
  if (!succeeded(answer)) throw failure(answer)
  return answer.data
}

/** The backend's reason after words of our own, as a text that can be shown. */
export function because(text: string): (refusal: ApiResult) => string {
  return ({ description }) => `${text}: ${description ?? ''}`
}
