import { storeWidgetClass } from './store-widget'

/** The shopper's past orders at a store. */
export class OrderHistoryWidget extends storeWidgetClass('OrderHistory') {}
