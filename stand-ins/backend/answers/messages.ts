/*
 * Answers with the same fixed messages for every store that is found, dating them back from the
 * time of the call.
 */
import type { MerchantMessageRecord } from '../../../src/client/records/merchant'
import type { BackendCall } from '../call'
import { messages } from '../shop/messages'

const DAY_MS = 24 * 60 * 60 * 1000

export function getStoreMessages(call: BackendCall): MerchantMessageRecord[] {
  call.database.getStore(call.pathValue('merchant_id'))
  // An age of 2 gives the time 48 hours before the call; a message without an age gets no date.
  return messages.map(({ ageInDays, ...message }) => ({
    ...message,
    start_date:
      ageInDays === undefined
        ? undefined
        : new Date(call.now.getTime() - ageInDays * DAY_MS).toISOString(),
  }))
}
