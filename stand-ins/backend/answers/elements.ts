/*
 * Serves form definitions, takes in submitted forms, estimates a product's price by size and
 * accepts requests for stock notices. The forms are fixed data in this module, while products come
 * from the call's database. Submitted form data is not kept; a submission only moves a counter
 * that all forms share.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { Handlers } from '../call'
import { toDollars } from '../money'
import { Refusal } from '../refusal'
import { sizes } from '../shop/entry'
import { requireFound } from '../state/database'

/** The forms that merchants can place on their pages. */
const forms = [
  {
    id: 'tasting',
    title: 'Ask for a tasting',
    requires_logged_in_customer: false,
    template: {
      fields: [
        { id: 'name', type: 'text', label: 'Your name', placeholder: 'Name', required: true },
        {
          id: 'guests',
          type: 'text',
          label: 'How many come?',
          placeholder: 'Guests',
          required: true,
        },
        { id: 'wishes', type: 'text', label: 'What would you like?', placeholder: 'Wishes' },
      ],
    },
  },
  {
    id: 'cellar',
    title: 'A place in our cellar',
    requires_logged_in_customer: true,
    template: {
      fields: [{ id: 'bottles', label: 'Bottles', placeholder: 'Bottles', required: true }],
    },
  },
]

/**
 * Lives in memory, so the numbers start again when the module is loaded anew. It is raised before
 * it is read, so the first submission gets "4101".
 */
let lastSubmissionNumber = 4100

/** Answers the calls that only our custom elements make. */
export const customElementHandlers: Handlers['elementCalls'] = {
  forms: {
    getForm: call => {
      // Takes the id out, so the answer holds the title, the login flag and the template.
      const { id, ...form } = requireFound(
        forms.find(({ id }) => id === call.pathValue('form_id')),
        'form',
      )
      return form
    },
    submitForm: call => {
      // A missing name counts as empty and passes. A name of 40 characters is accepted, one of 41
      // is refused.
      const { name = '' } = call.recordValue('data') as { name?: string }
      if (name.length > 40)
        throw new Refusal(API_ERROR.invalidParameter, 'This name is too long for our list.')
      return { id: String(++lastSubmissionNumber) }
    },
  },

  getPriceEstimation: call => {
    // Only options of the call's stores are priced, so the list is empty if none of them has the
    // product.
    const stores = call.stores.map(({ id }) => id)
    return call.database
      .getProduct(call.pathValue('product_id'))
      .options.filter(({ storeId }) => stores.includes(storeId))
      .map(({ size, price }) => ({ option: { size: sizes[size] }, min_price: toDollars(price) }))
  },

  // This backend never sends the text message.
  notifyWhenInStock: call => {
    call.requiredText('receiver_channel_identifier')
    return null
  },
}
