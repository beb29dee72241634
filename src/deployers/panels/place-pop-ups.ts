import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'
import { delay } from '../../tools/delay'
import { withTimeout } from '../../tools/with-timeout'
import type { PanelWidgets } from './panel-plan'
import { POP_UPS } from './pop-ups'
import { sidePanels } from './side-panels'
import { waitUntilIdle, watchActivity } from './wait-until-idle'

export type PopUpName = keyof typeof POP_UPS

interface PopUpsUser {
  tellReady(name: string, event?: string): void
  popUpReady?(name: PopUpName, widget: PanelWidgets[PopUpName]): void
}

/** So long after what the page is for, in ms: few shoppers open them. */
const DELAY = 2000
/** So long the next one waits for the page of the one before, in ms. */
const PATIENCE = 3000

/** Those that the page has: sites that we host have a page of their own for each. */
export function popUpNames() {
  return isUnderPellmoraHosting() ? [] : (Object.keys(POP_UPS) as PopUpName[])
}

/**
 * Has them ready before the shopper wants one. They come one after the other, and while she rests: each takes
 * her phone for a moment.
 */
export async function placePopUps(user: PopUpsUser) {
  watchActivity()
  await delay(DELAY)
  for (const name of popUpNames()) {
    await waitUntilIdle()
    const ready = sidePanels()
      .ensureWidget(name)
      .then(widget => {
        // Statistics know one by an odd name, and one not at all.
        const event = name === 'notifications' ? 'onNotificationsReady' : undefined
        if (name !== 'giftCards') user.tellReady(name, event)
        user.popUpReady?.(name, widget)
      })
    await withTimeout(PATIENCE, ready)
  }
}
