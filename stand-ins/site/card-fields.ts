import { createFields } from '../payments/hosted-fields'

window.braintree = { ...window.braintree, hostedFields: { create: createFields } }
