import { isMainWindow } from '../bridge/page/main-window'
import { hashAddress } from '../view/address'
import type { StateTable } from '../view/state-params'
import { States, type StatesOptions } from '../view/states'
import { initializationParams } from './initialization-params'

/**
 * The states of a widget's page. While the merchant's page keeps their routes, it alone makes
 * entries in the browser's history: each step would have to be gone back twice.
 */
export function widgetStates<Own>(table: StateTable<Own>, options?: StatesOptions): States<Own> {
  const addsEntries = () =>
    isMainWindow() || Boolean(initializationParams().getParam('disable_location_hash_sync'))
  return new States(table, { address: hashAddress(addsEntries), ...options })
}
