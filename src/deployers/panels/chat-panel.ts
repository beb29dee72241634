import { ChatWidget } from '../../widgets/chat-widget'
import type { PanelPlan } from './panel-plan'
import { popUpPlan } from './pop-up-plan'

/** Who places it also says how the store can be reached. */
export const chatPanel: PanelPlan<ChatWidget> = {
  ...popUpPlan(ChatWidget, ({ config }) => ({
    allow_email_contact: config?.allow_email_contact,
    allow_chat_contact: config?.allow_chat_contact,
  })),
  id: 'pellmora-chat',
  widgetId: 'pellmora-chat-widget',
  marksButtons: true,
}
