import type { BuildSettings } from '../scripts/settings'
import { APP_ID } from './backend/shop/apps'
import { PROVIDENCE } from './backend/shop/stores'
import { originAt, PORTS } from './ports'

/**
 * Makes the stand-ins the production hosts: pages reach them without a parameter in their address.
 */
export const standInSettings: Partial<BuildSettings> = {
  productionApiHost: originAt(PORTS.backend),
  productionSocket: `ws://127.0.0.1:${PORTS.backend}/websocket`,
  productionWidgetHost: originAt(PORTS.widgets),
  bundleId: APP_ID,
  phoneApp: {
    storeId: PROVIDENCE,
    storeName: 'Tarrow & Finch',
    logo: `${originAt(PORTS.backend)}/pictures/logo/providence.svg`,
    appleId: '1234567890',
    applePay: { allowed: true, merchantId: 'merchant.example.tarrowfinch' },
  },
}
