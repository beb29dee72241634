import type { BuildSettings } from '../scripts/settings'
import { APP_ID } from './backend/shop/apps'
import { PROVIDENCE_ID } from './backend/shop/stores'
import { originAt, PORTS } from './ports'

/** With these settings the built pages use the local servers instead of the real ones. */
export const localServerSettings: Partial<BuildSettings> = {
  productionApiHost: originAt(PORTS.backend),
  productionSocket: `ws://127.0.0.1:${PORTS.backend}/websocket`,
  productionWidgetHost: originAt(PORTS.widgets),
  // The phone app's id in the app stores.
  bundleId: APP_ID,
  phoneApp: {
    storeId: PROVIDENCE_ID,
    storeName: 'Tarrow & Finch',
    logo: `${originAt(PORTS.backend)}/pictures/logo/providence.svg`,
    // The app's number in Apple's app store.
    appleId: '1234567890',
    applePay: { allowed: true, merchantId: 'merchant.example.tarrowfinch' },
  },
}
