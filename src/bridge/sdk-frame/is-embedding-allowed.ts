import { mayEmbed } from '../embedding'
import { isMainWindow } from '../page/main-window'
import { pellmoraWidget } from '../pellmora-widget'

/** Whether this page is in no frame, or in a frame on a site that may show our pages. */
export async function isEmbeddingAllowed(): Promise<boolean> {
  const { parentOrigin } = pellmoraWidget
  return isMainWindow() || (parentOrigin !== undefined && mayEmbed(parentOrigin))
}
