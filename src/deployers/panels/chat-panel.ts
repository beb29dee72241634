import { ChatWidget } from '../../widgets/chat-widget'
import type { PanelDefinition } from './panel-definition'
import { createPopUpDefaults } from './pop-up-defaults'

/** The chat with the store. The page's configuration says whether shoppers can chat or write an e-mail. */
export const chatPanel: PanelDefinition<ChatWidget> = {
  ...createPopUpDefaults(ChatWidget, ({ config }) => ({
    allow_email_contact: config?.allow_email_contact,
    allow_chat_contact: config?.allow_chat_contact,
    in_panel: true,
  })),
  idPrefix: 'pellmora-chat',
  widgetId: 'pellmora-chat-widget',
  movesFloatingButtons: true,
}
