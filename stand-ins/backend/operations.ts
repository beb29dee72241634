import { operations as ofClient } from '../../src/client/operations'
import { elementOperations } from '../../src/elements/services/operations'

/** Everything that the backend answers. */
export const operations = { ...ofClient, elements: elementOperations }
