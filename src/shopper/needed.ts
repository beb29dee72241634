import '../tools/later-parts'
import { said } from './said'
import { waiting } from './waiting'

/**
 * Brings what a tap opens, where that has a script of its own. When it doesn't come the shopper is
 * told, and may tap again:
 *
 *     (await needed(() => import('./address-book')))?.openAddresses()
 */
export function needed<Part>(load: () => Promise<Part>): Promise<Part | undefined> {
  return said(waiting(load)).catch(() => undefined)
}
