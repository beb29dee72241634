import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'
import { delay } from '../../tools/delay'
import { waitAtMost } from '../../tools/wait-at-most'
import type { PanelWidgets } from './panel-definition'
import { POP_UP_PANELS } from './pop-ups'
import { sidePanels } from './side-panels'
import { waitUntilIdle, watchActivity } from './wait-until-idle'

export type PopUpName = keyof typeof POP_UP_PANELS

/** The class that places the shop on the page. `preloadPopUps` tells it when a pop-up has loaded. */
interface DeployerWithPopUps {
  trackReady(name: string, event?: string): void
  onPopUpReady?(name: PopUpName, widget: PanelWidgets[PopUpName]): void
}

/** The pop-ups start to load this long after the page's own content, in ms. Few shoppers open them. */
const POP_UPS_DELAY_MS = 2000
/**
 * Pop-ups load one after another. After this time in ms, the next one starts even if the last hasn't loaded.
 */
const POP_UP_TIMEOUT_MS = 3000

/** The names of this page's pop-ups. A site that we host has pages instead of pop-ups. */
export function popUpNames() {
  return isUnderPellmoraHosting() ? [] : (Object.keys(POP_UP_PANELS) as PopUpName[])
}

/**
 * Loads the page's pop-ups before the shopper opens one. They load one by one, and if possible while the
 * shopper neither scrolls nor taps, because each pop-up keeps the phone busy for a moment.
 */
export async function preloadPopUps(deployer: DeployerWithPopUps) {
  watchActivity()
  await delay(POP_UPS_DELAY_MS)
  for (const name of popUpNames()) {
    await waitUntilIdle()
    const ready = sidePanels()
      .ensureWidget(name)
      .then(widget => {
        // In analytics, the event for the notifications has an odd name, and gift cards have no event.
        const event = name === 'notifications' ? 'onNotificationsReady' : undefined
        if (name !== 'giftCards') deployer.trackReady(name, event)
        deployer.onPopUpReady?.(name, widget)
      })
    await waitAtMost(POP_UP_TIMEOUT_MS, ready)
  }
}
