/*
 * Puts an input in an iframe for each requested card field and tracks whether its text is valid.
 * Typing updates a field's record and tells the listeners when its validity changes. The same
 * records answer questions about the state and decide whether a nonce can be made, which then
 * comes from the typed text.
 */
import type { Braintree, HostedFields, ValidityChange } from '../../src/outside/payments/braintree'
import { simulatedFaults } from '../simulated-faults'
import { type CardField, type EnteredCard, nonceFor, validityOf } from './cards'

type CardFieldOptions = Parameters<NonNullable<Braintree['hostedFields']>['create']>[0]

interface Field {
  container: HTMLElement
  frame: HTMLIFrameElement
  input: HTMLInputElement
  isValid: boolean
  isPotentiallyValid: boolean
}

/** Shows each field for a card in a frame of its own, as the payment processor's script does. */
export async function createCardFields({
  fields,
  styles,
}: CardFieldOptions): Promise<HostedFields> {
  if ((await simulatedFaults.waitAndGetFault('cards')) === 'refused')
    throw new Error('Hosted Fields timed out when attempting to set up.')
  const listeners = new Set<(change: ValidityChange) => void>()
  const created = new Map<CardField, Field>()
  const names = Object.keys(fields) as CardField[]
  for (const name of names) {
    const { container, placeholder } = fields[name]!
    const element =
      typeof container === 'string' ? document.querySelector<HTMLElement>(container) : container
    if (!element) throw new Error(`The ${name} field has no place on the page.`)
    const frame = await addFrame(element, name, placeholder, styles)
    const input = frame.contentDocument!.querySelector('input')!
    // The map and the input listener share this one object, so later changes show up in getState.
    // An empty field starts as not valid but potentially valid, and thus isn't marked as wrong.
    const field: Field = { container: element, frame, input, ...validityOf(name, '') }
    created.set(name, field)
    input.addEventListener('input', () => {
      // The old values must be read before Object.assign overwrites them, or the comparison below
      // would find no change.
      const { isValid, isPotentiallyValid } = field
      Object.assign(field, validityOf(name, input.value))
      input.className = field.isPotentiallyValid ? '' : 'invalid'
      // Typing "12" and then "3" as the cvv reports a change at the "3", which makes it valid.
      // Going from "1" to "12" reports none.
      if (isValid === field.isValid && isPotentiallyValid === field.isPotentiallyValid) return
      for (const listener of listeners)
        listener({ emittedBy: name, fields: Object.fromEntries(created) })
    })
  }

  return {
    on: (_, listener) => void listeners.add(listener),

    getState: () => ({ fields: Object.fromEntries(created) }),

    async tokenize() {
      const fault = await simulatedFaults.waitAndGetFault('cards')
      if (fault === 'refused') throw new Error('The supplied card data failed tokenization.')
      const all = [...created.values()]
      // Empty fields are invalid too, so this check must come first to give its own message.
      if (all.every(({ input }) => !input.value))
        throw new Error('All fields are empty. Cannot tokenize empty card fields.')
      // Validity is updated by input events. A script that sets a value must also send such an
      // event, or the old result counts here.
      if (all.some(({ isValid }) => !isValid))
        throw new Error(
          'Some payment input fields are invalid. Cannot tokenize invalid card fields.',
        )
      // The nonce is built from the number and the expiration date, so both must be among the
      // created fields.
      const typed = [...created].map(([name, { input }]) => [name, input.value])
      return { nonce: nonceFor(Object.fromEntries(typed) as EnteredCard) }
    },

    async teardown() {
      for (const { frame } of created.values()) frame.remove()
    },
  }
}

async function addFrame(
  container: HTMLElement,
  name: CardField,
  placeholder: string,
  styles: object,
): Promise<HTMLIFrameElement> {
  const frame = document.createElement('iframe')
  frame.name = `braintree-hosted-field-${name}`
  frame.title = `Secure card field: ${name}`
  frame.style.cssText = 'width: 100%; height: 100%; border: 0'
  // A style such as { input: { color: 'red' } } becomes "input{color:red}". These rules follow the
  // built-in ones, so they win where both are equally specific.
  const rules = Object.entries(styles).map(([selector, look]) => {
    const lines = Object.entries(look as object).map(([property, value]) => `${property}:${value}`)
    return `${selector}{${lines.join(';')}}`
  })
  frame.srcdoc = `<!doctype html><style>body{margin:0}input{box-sizing:border-box;width:100%;height:100vh;padding:0;border:0;outline:0;background:none;font:16px sans-serif}${rules.join('')}</style><input inputmode="numeric" aria-label="${name}" placeholder="${placeholder}">`
  // A frame loads once it is in the document, so the handler is set before the frame is added.
  // Until then there is no input to find. A container outside the document would leave this
  // waiting forever.
  await new Promise(resolve => {
    frame.onload = resolve
    container.append(frame)
  })
  return frame
}
