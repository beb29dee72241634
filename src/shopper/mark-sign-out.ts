import { LAST_SIGN_OUT_KEY } from '../bridge/page/reload-after-sign-out'
import { storage } from '../common/storage-service'
import { inBackground } from '../tools/in-background'

/** To be called after each sign-out, so that no page shows the shopper's data on the way back to it. */
export function markSignOut() {
  inBackground(storage().store(LAST_SIGN_OUT_KEY, Date.now()))
}
