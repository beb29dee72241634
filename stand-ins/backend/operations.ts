import { backendOperations as ofClient } from '../../src/client/operations'
import { customElementOperations } from '../../src/elements/services/operations'

/** All operations of the backend. Only our custom elements call those in `elements`. */
export const operations = { ...ofClient, customElements: customElementOperations }
