/*
 * Checks how a failed save is split into field errors and a form error, how these disappear again,
 * and how a scan fills the form.
 */
import { expect, test } from 'vitest'
import { CardFormState } from './card-form-state'

// A `message` wins over other texts, and the general text appears only if the failure offers no
// usable string.
test.each([
  [{ number: 'No such card', postalCode: 'No such place' }, ['number', 'zipcode'], ''],
  [{ cvv: 'Too short', issuer: 'Not from abroad' }, ['cvv'], 'Not from abroad'],
  [{ error: 'Unexpected error occured' }, [], 'Unexpected error occured'],
  [{ message: 'Declined.', error: 'Declined by the bank' }, [], 'Declined.'],
  [new Error('Silence'), [], 'Silence'],
  [{ error: {} }, [], 'That did not work. Please check your connection and try again.'],
])(
  'the failure %j marks the fields %j, and the form shows “%s”',
  async (failure, fields, formError) => {
    const form = new CardFormState('June Marlowe')
    expect(await form.save(() => Promise.reject(failure))).toBe(false)
    expect([Object.keys(form.fieldErrors), form.formError]).toEqual([fields, formError])
    // Editing the number clears just its own error; in the first row the zip code's error stays
    // until the next save.
    form.setField('number', '4')
    expect(form.fieldErrors.number).toBeUndefined()
    expect(await form.save(async () => {})).toBe(true)
    expect([form.fieldErrors, form.formError]).toEqual([{}, ''])
  },
)

// The null name and the missing cvv and zip code are skipped, while month 3 is padded to "03".
test('a field that a card scan could not read stays unchanged', () => {
  const form = new CardFormState('June Marlowe')
  form.setField('zipcode', '02903')
  form.fillFromScan({ number: '4242424242424242', month: 3, year: 2027, name: null })
  expect(form.card).toEqual({
    cardholderName: 'June Marlowe',
    number: '4242 4242 4242 4242',
    expirationDate: '03/27',
    cvv: '',
    zipcode: '02903',
  })
})
