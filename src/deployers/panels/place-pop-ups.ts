import { isUnderPellmoraHosting } from '../../bridge/page/pellmora-hosting'
import { afterwards } from '../../tools/afterwards'
import { within } from '../../tools/within'
import { calm, watchForCalm } from './calm'
import type { PanelWidgets } from './panel-plan'
import { POP_UPS } from './pop-ups'
import { sidePanels } from './side-panels'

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
  watchForCalm()
  await afterwards(DELAY)
  for (const name of popUpNames()) {
    await calm()
    const ready = sidePanels()
      .widget(name)
      .then(widget => {
        // Statistics know one by an odd name, and one not at all.
        const event = name === 'notifications' ? 'onNotificationsReady' : undefined
        if (name !== 'giftCards') user.tellReady(name, event)
        user.popUpReady?.(name, widget)
      })
    await within(PATIENCE, ready)
  }
}
