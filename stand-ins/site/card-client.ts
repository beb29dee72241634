import { createStandInCardClient } from '../payments/card-client'
import { simulatedFaults } from '../simulated-faults'

if (simulatedFaults.of('cards') !== 'silent')
  window.braintree = { ...window.braintree, client: { create: createStandInCardClient } }
