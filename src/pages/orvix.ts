import { orvix } from '../client/orvix'

/** Only the backend client, for pages that need nothing else. This call sets the global `Orvix`. */
orvix()
