import { isOurOutermostWindow } from '../../bridge/page/main-window'
import { call } from '../../bridge/remote-function'
import type { StorageAction } from '../../bridge/remote-functions'

/** Stores texts in the browser's storage of the merchant's site, or in that of the phone app. */
export const storageService = {
  store: (key: string, value: unknown) =>
    callStorage({ action_name: 'store', action_params: { key, value } }),
  fetch: (key: string) => callStorage({ action_name: 'fetch', action_params: { key } }),
  remove: (key: string) => callStorage({ action_name: 'remove', action_params: { key } }),
}

function callStorage(action: StorageAction) {
  return call('Storage_dispatchAction', action, isOurOutermostWindow())
}
