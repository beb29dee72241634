import { mayEmbed } from '../embedding'
import { isMainWindow } from '../page/main-window'
import { pellmoraWidget } from '../pellmora-widget'

/** Whether this page may work here: either it is in no frame, or the site around it is on our list. */
export async function isEmbeddingAllowed(): Promise<boolean> {
  const { parentOrigin } = pellmoraWidget
  return isMainWindow() || (parentOrigin !== undefined && mayEmbed(parentOrigin))
}
