import type { Settings } from '../src/tools/settings'
import { originAt, PORTS } from './ports'

/** Here the stand-ins are production: no page needs a switch in its address to reach them. */
export const standInSettings: Partial<Settings> = {
  productionApiHost: originAt(PORTS.backend),
  productionSocket: `ws://127.0.0.1:${PORTS.backend}/websocket`,
  productionWidgetHost: originAt(PORTS.widgets),
}
