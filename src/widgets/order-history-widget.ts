import { storeWidget } from './store-widget'

/** What the shopper has ordered at a store. */
export class OrderHistoryWidget extends storeWidget('OrderHistory') {}
