import { storeWidgetClass } from './store-widget'

/**
 * The chat with a store. If the shopper has to sign in first, the widget sends `goToLogin`, and the merchant's
 * page opens the sign-in.
 */
export class ChatWidget extends storeWidgetClass('Chat') {}
