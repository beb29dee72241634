import { mayEmbed } from '../embedding'
import { isMainWindow } from '../page/main-window'
import { pellmoraWidget } from '../pellmora-widget'

/** Whether this page has no parent page, or one that may show our pages in a frame. */
export async function isEmbeddingAllowed(): Promise<boolean> {
  const { parentOrigin } = pellmoraWidget
  return isMainWindow() || (parentOrigin !== undefined && mayEmbed(parentOrigin))
}
