import { ChatWidget } from '../../widgets/chat-widget'
import type { PanelDefinition } from './panel-definition'
import { popUpDefinition } from './pop-up-definition'

/** The chat with the store. The page's configuration says whether shoppers can chat or write an e-mail. */
export const chatPanel: PanelDefinition<ChatWidget> = {
  ...popUpDefinition(ChatWidget, ({ config }) => ({
    allow_email_contact: config?.allow_email_contact,
    allow_chat_contact: config?.allow_chat_contact,
  })),
  id: 'pellmora-chat',
  widgetId: 'pellmora-chat-widget',
  movesButtons: true,
}
