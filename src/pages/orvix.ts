/** The script for pages that need only our backend client. */

import { orvix } from '../client/orvix'

// The first call sets the global `Orvix`.
orvix()
