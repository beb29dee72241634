/** The answer to every backend call. */
export interface ApiResult<Data = unknown> {
  /** One of `API_ERROR`, perhaps as a text; 0 is success. */
  result: number | string
  data?: Data
  /** Why it was refused. */
  description?: string
  /** More exact than the description, when there is anything in it. */
  errors?: string | string[]
  /** How many empty entries were taken out of its lists. */
  gaps?: number
}

/** What a call fails with: a refusal, or a request that got lost, which has none of this. */
export type Refusal = Partial<ApiResult<never>>

const SUCCESS = 0

export const API_ERROR = {
  success: SUCCESS,
  unknownError: 1,
  authorizationError: 2,
  missingParameter: 3,
  invalidParameter: 4,
  mongoDocumentNotFoundError: 5,
  invalidFileType: 6,
  invalidTransition: 7,
  invalidTransaction: 8,
  couponMinimumNotReached: 9,
  authenticationError: 10,
  missingAssociation: 11,
  passwordExpired: 12,
  noDelivery: 13,
  noDeliveryAttThisTime: 14,
  deliveryMinimumNotReached: 15,
  braintreeError: 20,
  unknownBraintreeError: 21,
  unknownTransactionError: 22,
  braintreeNotFoundError: 23,
  braintreeSettlementDeclined: 24,
} as const

/** Whether two result codes are the same one: "9" is 9. */
export function apiCodeMatch(code: unknown, value: unknown): boolean {
  return Number.parseInt(String(code), 10) === Number.parseInt(String(value), 10)
}

export function succeeded(answer: Partial<ApiResult> | null | undefined): boolean {
  return apiCodeMatch(answer?.result, SUCCESS)
}
