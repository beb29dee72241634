import { isOutermost } from '../../bridge/page/main-window'
import { call } from '../../bridge/remote-function'
import type { StorageAction } from '../../bridge/remote-functions'

/** The texts that the site or the app keeps for the shopper. */
export const storageService = {
  store: (key: string, value: unknown) =>
    ask({ action_name: 'store', action_params: { key, value } }),
  fetch: (key: string) => ask({ action_name: 'fetch', action_params: { key } }),
  remove: (key: string) => ask({ action_name: 'remove', action_params: { key } }),
}

function ask(action: StorageAction) {
  return call('Storage_dispatchAction', action, isOutermost())
}
