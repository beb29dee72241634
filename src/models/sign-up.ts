import type { ApiResult } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { AccountAnswer } from '../client/records/customer'

/** A shopper who signs up with a password. */
export interface NewUser {
  email: string
  name: string
  password: string
  password_confirmation: string
  phone_number?: string
  date_of_birth?: string
}

/** A shopper who signs up with a code that is sent to the phone. */
export interface NewUserByPhone {
  email: string
  name: string
  phone_number: string
  /** The country's phone prefix, like "1". */
  country_code: string
  date_of_birth?: string
}

const requiredPhoneUserFields = ['email', 'name', 'phone_number', 'country_code'] as const

export function signUp(user: NewUser, merchantId: string): Promise<ApiResult<AccountAnswer>> {
  mustInclude(user, ['email', 'name', 'password', 'password_confirmation'])
  // The backend requires all fields of an address, but the shopper enters one later.
  const address = { state: '', city: '', street_address: '', zipcode: '', apt: '' }
  return orvix().signUp(
    user.email,
    user.name,
    user.phone_number ?? '',
    address,
    user.date_of_birth ?? '',
    user.password,
    user.password_confirmation,
    merchantId,
  )
}

export function sendSignUpCode(user: NewUserByPhone): Promise<ApiResult<string>> {
  mustInclude(user, requiredPhoneUserFields)
  return orvix().sendLoginToken(user.email, user.name, user.phone_number, user.country_code)
}

export function signUpWithCode(
  user: NewUserByPhone,
  code: string,
  merchantId: string,
): Promise<ApiResult<AccountAnswer>> {
  mustInclude(user, requiredPhoneUserFields)
  return orvix().signUpWithToken(
    user.email,
    user.name,
    user.phone_number,
    user.country_code,
    user.date_of_birth ?? '',
    code,
    merchantId,
  )
}

function mustInclude<User extends object>(user: User, fields: readonly (keyof User)[]) {
  if (fields.some(field => !user?.[field])) throw new Error(`Must include ${fields.join(', ')}`)
}
