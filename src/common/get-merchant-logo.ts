import type { MerchantRecord } from '../client/records/merchant'

/** A store's logo for light backgrounds. */
export function getMerchantLogo(merchant?: MerchantRecord | null): string | undefined {
  return merchant?.assets?.campaign_logo_on_light_background?.img
}
