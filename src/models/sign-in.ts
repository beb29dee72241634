import type { ApiResult } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { AccountAnswer } from '../client/records/customer'

/** The data of each kind of sign-in. It is sent to the backend once and not kept. */
export interface SignInData {
  /** The sign-in with a password. */
  user: { email: string; password: string }
  /** `token` is a code that was sent by SMS. */
  token: { phone_number: string; token: string }
  facebook: { accessToken: string; date_of_birth?: string }
  google: { access_token: string; date_of_birth?: string }
  /** The unchanged answer of Apple's sign-in on the phone. */
  apple: object
}

export type SignInKind = keyof SignInData

const requests: {
  [Kind in SignInKind]: (
    data: SignInData[Kind],
    merchantId: string,
    packageName: string | undefined,
  ) => Promise<ApiResult<AccountAnswer>>
} = {
  user: ({ email, password }, _merchantId, packageName) =>
    orvix().signIn.with.emailPass(email, password, packageName),
  token: ({ phone_number, token }, _merchantId, packageName) =>
    orvix().signIn.with.token(phone_number, token, packageName),
  facebook: ({ accessToken, date_of_birth }, merchantId, packageName) =>
    orvix().signIn.with.facebook(accessToken, merchantId, date_of_birth, packageName),
  google: ({ access_token, date_of_birth }, merchantId, packageName) =>
    orvix().signIn.with.google(access_token, merchantId, date_of_birth, packageName),
  apple: (data, merchantId, packageName) =>
    orvix().signIn.with.apple(data, merchantId, packageName),
}

export function signIn<Kind extends SignInKind>(
  kind: Kind,
  data: SignInData[Kind],
  merchantId: string,
  packageName?: string,
): Promise<ApiResult<AccountAnswer>> {
  if (!Object.hasOwn(requests, kind) || Object.keys(data ?? {}).length === 0) {
    throw new Error('type must be user, token, facebook, apple or google and have data')
  }
  return requests[kind](data, merchantId, packageName)
}
