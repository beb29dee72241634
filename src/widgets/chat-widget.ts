import { storeWidget } from './store-widget'

/** The chat with a store. It opens no panel by itself: `goToLogin` asks for a sign-in. */
export class ChatWidget extends storeWidget('Chat') {}
