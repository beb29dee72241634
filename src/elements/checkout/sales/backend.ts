import type { ApiResult } from '../../../client/api-result'
import { itemPayments } from '../../../client/item-payments'
import { payments, shownAlone, wineClubs } from '../../../client/operations/without-cart'
import { throughSite } from '../../services/orvix-api'

export const backend = throughSite({ payments, shownAlone, wineClubs })
export const soldAlone = itemPayments(backend.payments)

/** What the backend has of something; nothing when it refuses, because it has none. Silence fails. */
export async function told<Data>(pending: Promise<ApiResult<Data>>): Promise<Data | undefined> {
  const answer = await pending
  if (!answer) throw new Error('The store did not answer.')
  return answer.data
}
