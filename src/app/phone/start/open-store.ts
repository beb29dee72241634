import { customerService } from '../../../shopper/customer-service'
import { inBackground } from '../../../tools/in-background'
import { appRouter } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { offlineService } from '../device/offline-service'
import { mobileApp } from './mobile-app-service'

/** Shows a store in the app, at the app's start or when the shopper changes to another store. */
export async function openStore(id: string) {
  const storeType = appConfig().getParam('storeType')
  if (storeType !== 'merchant') throw new Error(`Unsupported store type: ${storeType}`)
  const storeLoaded = currentStore().changeTo(id)
  const screenShown = appRouter().restartAt('core.views')
  inBackground(mobileApp().initClient(id))
  try {
    const merchant = await storeLoaded
    // The shopper may have changed to another store meanwhile.
    if (currentStore().merchant.id === id) customerService().setMerchant(merchant)
    offlineService().markStarted()
  } catch (failure) {
    console.error("Can't get merchnat:", failure)
    offlineService().systemIsDown()
  }
  await screenShown
}
