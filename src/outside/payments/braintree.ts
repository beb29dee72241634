import { failureText } from '../../client/failure-text'
import { settings } from '../../tools/settings'
import { withAnswerTimeout } from '../ask-outside-service'
import { loadOutsideScript } from '../load-outside-script'

/** The part of the payment processor's script that we use. */
export interface Braintree {
  client?: { create(options: { authorization: string }): Promise<CardClient> }
  hostedFields?: {
    create(options: {
      client: CardClient
      styles: object
      fields: Partial<Record<HostedField, { container: string | HTMLElement; placeholder: string }>>
    }): Promise<HostedFields>
  }
}

export interface CardClient {
  request(options: { endpoint: string; method: string; data: object }): Promise<{
    creditCards: { nonce: string }[]
  }>
}

/** A field for card data, in a frame of the payment processor: our page never sees its text. */
export type HostedField = 'number' | 'cvv' | 'postalCode' | 'expirationDate'

export interface HostedFields {
  on(event: 'validityChange', listener: (change: ValidityChange) => void): void
  getState(): Pick<ValidityChange, 'fields'>
  tokenize(options: { cardholderName: string }): Promise<{ nonce: string }>
  teardown(): Promise<void>
}

export interface ValidityChange {
  /** The field in which the shopper has just typed. */
  emittedBy: HostedField
  fields: Partial<Record<HostedField, HostedFieldState>>
}

interface HostedFieldState {
  container: HTMLElement
  isValid: boolean
  /** Whether the text can become valid if the shopper goes on typing. Also true for an empty field. */
  isPotentiallyValid: boolean
}

declare global {
  interface Window {
    braintree?: Braintree
  }
}

export const NO_ANSWER_TEXT =
  'The payment service cannot be reached. Please check your connection and try again.'

/** Connects to the payment processor. `authorization` is a token for that, which comes from our backend. */
export async function createCardClient(authorization: string): Promise<CardClient> {
  try {
    const { client } = await loadBraintree('client', settings.cardClientScript)
    return await withAnswerTimeout(client.create({ authorization }), NO_ANSWER_TEXT)
  } catch (failure) {
    console.error("Can't create braintree client", failureText(failure))
    throw failure
  }
}

export async function loadBraintree<Part extends keyof Braintree>(part: Part, address: string) {
  await loadOutsideScript({
    id: `pellmora-braintree-${part}`,
    address,
    isLoaded: () => window.braintree?.[part] !== undefined,
    errorText: NO_ANSWER_TEXT,
  })
  return window.braintree as Required<Pick<Braintree, Part>>
}
