import { mayEmbed } from '../embedding'
import { isMainWindow } from '../page/main-window'
import { pellmoraWidget } from '../pellmora-widget'

/** Whether this page stands by itself, or in a page that may show it. */
export async function isEmbeddingAllowed(): Promise<boolean> {
  const { parentOrigin } = pellmoraWidget
  return isMainWindow() || (parentOrigin !== undefined && mayEmbed(parentOrigin))
}
