import { createCardFields } from '../payments/hosted-fields'

window.braintree = { ...window.braintree, hostedFields: { create: createCardFields } }
