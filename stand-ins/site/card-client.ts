import { createStandInCardClient } from '../payments/card-client'
import { simulatedFaults } from '../simulated-faults'

if (simulatedFaults.get('cards') !== 'silent')
  window.braintree = { ...window.braintree, client: { create: createStandInCardClient } }
