import { createElement } from '../../bridge/page/page-element'
import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import { getPanelDefinition, PANEL_NAMES, PANELS } from './all-panels'
import { type PanelName, panelOf } from './panel-definition'

/** A slot is an empty element in which a panel is placed later. */
const elementsWithSlots: HTMLElement[] = []

/**
 * Adds a slot for each of these panels, if the page has neither the panel nor a slot for it. The slots' ids are
 * like "pellmora-cart-container", or with `isForClubs` like "pellmora-cart-widget-container".
 */
export function addPanelSlots(
  blockId: string,
  names: readonly PanelName[],
  parent: Element = document.body,
  isForClubs?: boolean,
) {
  restoreSlots()
  // A single-page app places the shop again after each visit to another page.
  const existing = elementsWithSlots.find(({ id }) => id === blockId)
  const block = existing ?? createElement('div', blockId)
  for (const name of names) {
    const { idPrefix, widgetId = idPrefix } = getPanelDefinition(name)
    if (panelOf(name) || findEmptySlot(name)) continue
    const clubsId = `${idPrefix}-widget`
    const slot = createElement('div', `${isForClubs ? clubsId : idPrefix}-container`)
    slot.append(createElement('div', isForClubs ? clubsId : widgetId))
    block.append(slot)
  }
  if (existing) return existing
  elementsWithSlots.push(block)
  restoreWhenReplaced(block)
  parent.append(block)
  return block
}

/**
 * Finds the slot of a panel that hasn't been placed yet. Once the panel is placed, its slot has another id.
 *
 * The slot is found by the widget's element inside it, because the slot's id isn't unique: on a merchant's page
 * for gift cards, the page's own element is also "pellmora-gift-cards-container".
 */
function findEmptySlot(name: PanelName) {
  const { idPrefix, widgetId = idPrefix } = getPanelDefinition(name)
  const clubsId = `${idPrefix}-widget`
  const find = (id: string, slotId: string) =>
    document.getElementById(id)?.closest<HTMLElement>(`#${slotId}-container`)
  return find(widgetId, idPrefix) ?? find(clubsId, clubsId)
}

/** Returns the slot in which a panel is about to be placed. Adds a slot if the page has none. */
export function ensureSlot(name: PanelName): HTMLElement {
  if (!findEmptySlot(name)) restoreSlots()
  if (!findEmptySlot(name)) addPanelSlots(`${PANELS[name].idPrefix}-containers`, [name])
  return findEmptySlot(name)!
}

/**
 * Whether the page has this panel, or can place it. Every page can place the cart and the account, and other
 * panels only if it has slots for them.
 */
export function canShowPanel(name: string): name is PanelName {
  if (!(name in PANELS)) return false
  const panel = name as PanelName
  return Boolean(PANELS[panel].opensAtPageEdge || panelOf(panel) || findEmptySlot(panel))
}

/** Puts slots and panels back after the merchant's page has removed them. */
export function restoreSlots() {
  const removedBlocks = elementsWithSlots.filter(block => !block.isConnected)
  if (!removedBlocks.length) return
  document.body.append(...removedBlocks)
  for (const name of PANEL_NAMES) panelOf(name)?.close()
}
