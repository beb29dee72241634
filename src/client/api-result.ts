/** The answer to every backend call. */
export interface ApiResult<Data = unknown> {
  /** The error code, as a number or a text: 0 is success, and `API_ERROR` has the other codes. */
  result: number | string
  data?: Data
  /** Why the backend refused the call. */
  description?: string
  /** More exact reasons than the description; may be empty. */
  errors?: string | string[]
  /**
   * The number of empty entries that were removed from the answer's lists. A page of search results with fewer
   * entries than requested counts as the last page, so the removed entries have to be counted, too.
   */
  gaps?: number
}

/**
 * Why a call failed: the backend's refusal, or another error. An error like a lost connection has none of
 * these fields.
 */
export type CallFailure = Partial<ApiResult<never>>

// Separate constants, so that a script which needs only these two codes doesn't contain all of `API_ERROR`.
const SUCCESS = 0
const NOT_FOUND = 5

export const API_ERROR = {
  success: SUCCESS,
  unknownError: 1,
  authorizationError: 2,
  missingParameter: 3,
  invalidParameter: 4,
  mongoDocumentNotFoundError: NOT_FOUND,
  invalidFileType: 6,
  /** Not possible in the current state: an order that is placed can't be placed again. */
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

/** Whether two result codes are equal, as numbers or texts: "9" equals 9. */
export function apiCodeMatch(code: unknown, value: unknown): boolean {
  return Number.parseInt(String(code), 10) === Number.parseInt(String(value), 10)
}

export function succeeded(answer: Partial<ApiResult> | null | undefined): boolean {
  return apiCodeMatch(answer?.result, SUCCESS)
}

/** Whether the backend has no record with the requested id. */
export function isNotFound(answer: Partial<ApiResult> | null | undefined): boolean {
  return apiCodeMatch(answer?.result, NOT_FOUND)
}
