import { orvix } from '../client/orvix'

/** The client by itself, for pages that want no more: it becomes the global `Orvix`. */
orvix()
