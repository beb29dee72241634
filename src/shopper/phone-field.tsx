import { Field } from '../pieces/field'
import { normalizePhone, US_PHONE_PATTERN } from '../pieces/field-rules'

interface PhoneFieldProps {
  /** An `aria-label` that must never change, because merchants' scripts find the field by it. */
  fixedAriaLabel?: string
  placeholder: string
  phone: string
  onPhoneChange(phone: string): void
}

export function PhoneField({ phone, onPhoneChange, ...attributes }: PhoneFieldProps) {
  return (
    <Field
      {...attributes}
      name="phoneNumber"
      type="tel"
      autocomplete="tel"
      enterkeyhint="next"
      required
      pattern={US_PHONE_PATTERN}
      errorMessages={{ pattern: 'Should be xxx xxx xxxx' }}
      value={phone}
      format={normalizePhone}
      onValue={onPhoneChange}
    />
  )
}
