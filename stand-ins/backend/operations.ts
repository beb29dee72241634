import { backendOperations } from '../../src/client/operations'
import { customElementOperations } from '../../src/elements/services/operations'

/** All calls that the backend answers, by the client's names for them. */
export const operations = { ...backendOperations, elementCalls: customElementOperations }
