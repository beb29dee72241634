import { ChatWidget } from '../../widgets/chat-widget'
import type { PanelPlan } from './panel-plan'
import { popUpPlan } from './pop-up-plan'

/** The chat with the store. The deployer's configuration says whether shoppers chat or write an e-mail. */
export const chatPanel: PanelPlan<ChatWidget> = {
  ...popUpPlan(ChatWidget, ({ config }) => ({
    allow_email_contact: config?.allow_email_contact,
    allow_chat_contact: config?.allow_chat_contact,
  })),
  id: 'pellmora-chat',
  widgetId: 'pellmora-chat-widget',
  marksButtons: true,
}
