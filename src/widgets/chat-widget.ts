import { storeWidgetClass } from './store-widget'

/**
 * The chat with a store. If the shopper has to sign in, it sends `goToLogin`, and the merchant's page shows
 * the account.
 */
export class ChatWidget extends storeWidgetClass('Chat') {}
