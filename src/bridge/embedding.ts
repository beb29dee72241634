import { isOnOneOf } from '../tools/origin'
import { settings } from '../tools/settings'
import { isMainWindow } from './page/main-window'
import { pellmoraWidget } from './pellmora-widget'

/** Whether a page of this origin may show ours in a frame. */
export function mayEmbed(origin: string): boolean {
  // A page of our own host could reach into the frame anyway.
  return origin === location.origin || isOnOneOf(settings.embeddingOrigins, origin)
}

/** Whether this page stands by itself, or in a page that may show it. */
export function isWellEmbedded(): boolean {
  const { parentOrigin } = pellmoraWidget
  return isMainWindow() || (parentOrigin !== undefined && mayEmbed(parentOrigin))
}
