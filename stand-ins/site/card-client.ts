import { outsideFaults } from '../outside-faults'
import { createClient } from '../payments/card-client'

if (outsideFaults.of('cards') !== 'silent')
  window.braintree = { ...window.braintree, client: { create: createClient } }
