import { createElement } from '../../bridge/page/page-element'
import { replaceCopiesOf } from '../../bridge/page/replace-copies-of'
import { PANEL_NAMES, PANELS, planOf } from './all-panels'
import { type PanelName, panelOf } from './panel-plan'

const blocks: HTMLElement[] = []

/** Elements for those panels that the page does not have yet. */
export function addSlots(
  blockId: string,
  names: readonly PanelName[],
  parent: Element = document.body,
) {
  restoreSlots()
  const block = createElement('div', blockId)
  blocks.push(block)
  replaceCopiesOf(block)
  for (const name of names) {
    const { id, widgetId = id } = planOf(name)
    if (panelOf(name) || slotOf(name)) continue
    const slot = createElement('div', `${id}-container`)
    slot.append(createElement('div', widgetId))
    block.append(slot)
  }
  parent.append(block)
  return block
}

/**
 * Gone when the panel stands there: that gives it another id. A page that is for the same thing has it
 * in an element of this name as well, without room for a panel.
 */
function slotOf(name: PanelName) {
  const { id, widgetId = id } = planOf(name)
  return document.getElementById(widgetId)?.closest<HTMLElement>(`#${id}-container`)
}

/** The same for a panel that comes now, also where nobody has thought of it. */
export function ensureSlot(name: PanelName): HTMLElement {
  if (!slotOf(name)) restoreSlots()
  if (!slotOf(name)) addSlots(`${PANELS[name].id}-containers`, [name])
  return slotOf(name)!
}

/** Every page has the cart and the account, or room for them; others only where it says so. */
export function hasPanel(name: string): name is PanelName {
  if (!(name in PANELS)) return false
  const panel = name as PanelName
  return Boolean(PANELS[panel].isAtEdge || panelOf(panel) || slotOf(panel))
}

/** A merchant's router may have built the whole page anew, without the panels. */
export function restoreSlots() {
  const lost = blocks.filter(block => !block.isConnected)
  if (!lost.length) return
  document.body.append(...lost)
  for (const name of PANEL_NAMES) panelOf(name)?.close()
}
