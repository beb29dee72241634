import { Field } from '../pieces/field'
import { normalizeTextedCode } from '../pieces/field-rules'

interface VerificationCodeFieldProps {
  code: string
  onCodeChange(code: string): void
  /** Why the code was refused, or no other code was sent. */
  errorText?: string
  onResend(): void
}

/** Field for the code that the shopper gets by text message. */
export function VerificationCodeField({
  code,
  onCodeChange,
  errorText,
  onResend,
}: VerificationCodeFieldProps) {
  return (
    <div class="verification-code">
      <Field
        name="token"
        type="tel"
        placeholder="Verification code"
        aria-label="Verification code"
        autocomplete="one-time-code"
        inputmode="numeric"
        enterkeyhint="go"
        required
        pattern="\d+"
        errorMessages={{ pattern: 'The code has digits only' }}
        backendError={errorText}
        value={code}
        format={normalizeTextedCode}
        onValue={onCodeChange}
      />
      <button type="button" class="pm-clear-button" onClick={onResend}>
        Resend
      </button>
    </div>
  )
}
