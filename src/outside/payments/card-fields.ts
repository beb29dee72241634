import { settings } from '../../tools/settings'
import { failIfSilent } from '../ask-outside'
import { withRedraw } from '../with-redraw'
import {
  createCardClient,
  type HostedField,
  loadBraintree,
  NO_ANSWER_TEXT,
  type ValidityChange,
} from './braintree'

interface CardFieldsOptions {
  /** Where each field goes, as an element or a selector. */
  fields: Partial<Record<HostedField, { container: string | HTMLElement; placeholder: string }>>
  /** How the texts in the fields look, by selector; the page's own styles do not reach them. */
  styles?: Record<string, Record<string, string>>
  /** Called while the shopper types: no more typing can make a field valid, or it can again. */
  onValidity(container: HTMLElement, canBeValid: boolean): void
}

/** Card fields that belong to the payment processor: the page around them never sees the card. */
export interface CardFields {
  /** The places of the fields that are empty or wrong as they stand. */
  incompleteFields(): HTMLElement[]
  /** A nonce that pays once. */
  tokenize(cardholderName: string): Promise<string>
  remove(): Promise<void>
}

export async function openCardFields(
  clientToken: string,
  { fields, styles = {}, onValidity }: CardFieldsOptions,
): Promise<CardFields> {
  const client = await createCardClient(clientToken)
  const { hostedFields } = await loadBraintree('hostedFields', settings.cardFieldsScript)
  const hosted = await failIfSilent(hostedFields.create({ client, styles, fields }), NO_ANSWER_TEXT)
  const tell = ({ emittedBy, fields }: ValidityChange) => {
    const field = fields[emittedBy]
    if (field) onValidity(field.container, field.isPotentiallyValid)
  }
  hosted.on('validityChange', withRedraw(tell))
  return {
    incompleteFields: () =>
      Object.values(hosted.getState().fields)
        .filter(({ isValid }) => !isValid)
        .map(({ container }) => container),
    async tokenize(cardholderName) {
      const { nonce } = await failIfSilent(hosted.tokenize({ cardholderName }), NO_ANSWER_TEXT)
      return nonce
    },
    remove: () => hosted.teardown(),
  }
}
