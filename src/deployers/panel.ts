import { createElement } from '../bridge/page/page-element'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import '../bridge/side-panel'
import { Panel } from '../widgets/panel'

/**
 * The panels of a merchant's page, by the names under which its code finds them on the global: the
 * widget `cart` stands in the panel `cartContainer`. The ids are those of their elements.
 */
export const PANEL_IDS = {
  cart: 'pellmora-cart',
  customerProfile: 'pellmora-customer-profile',
} as const
export type PanelName = keyof typeof PANEL_IDS

export function isSidePanel(name: string): name is PanelName {
  return name in PANEL_IDS
}

const blocks: HTMLElement[] = []

/** Elements for those panels that the page does not have yet. */
export function addSlots(blockId: string, names: readonly PanelName[]) {
  bringBack()
  const block = createElement('div', blockId)
  blocks.push(block)
  for (const name of names) {
    const id = `${PANEL_IDS[name]}-container`
    if (pellmoraWidget[`${name}Container`] || document.getElementById(id)) continue
    const slot = createElement('div', id)
    slot.append(createElement('div', PANEL_IDS[name]))
    block.append(slot)
  }
  document.body.append(block)
}

/** A merchant's router may have built the whole page anew, without the panels. */
function bringBack() {
  const lost = blocks.filter(block => !block.isConnected)
  if (!lost.length) return
  document.body.append(...lost)
  pellmoraWidget.cartContainer?.close()
  pellmoraWidget.customerProfileContainer?.close()
}

/** Settled for each panel that is placed here once it can be opened: it begins closed. */
export const standing: { [Name in PanelName]?: Promise<void> } = {}

/** Puts a widget into its panel at the side of the page; it is ready once its own page listens. */
export function placePanel<Widget>(name: PanelName, make: (onReady: () => void) => Widget) {
  const slot = document.getElementById(`${PANEL_IDS[name]}-container`) as HTMLElement
  let panel!: Panel
  const ready = new Promise<Widget>(resolve => {
    standing[name] = new Promise(stands => {
      panel = new Panel(slot, () => {
        const widget = make(() => resolve(widget))
        Object.assign(pellmoraWidget, { [name]: widget })
        stands()
      })
    })
  })
  panel.setDisplayMode('sideMenu')
  Object.assign(pellmoraWidget, { [`${name}Container`]: panel })
  return { panel, ready }
}
