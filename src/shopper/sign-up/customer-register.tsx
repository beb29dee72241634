/*
 * Draws the sign-up screen from a `SignUpState`, which holds the current step and all typed text.
 * Mounting starts the state, which loads what was typed at the sign-in and then chooses the first
 * step; until then a skeleton stands in for the form. The forms keep no text of their own: fields
 * write through `setFields`, and submits call the state, which moves to the next step or sets
 * `errorText`. Leaving the form goes straight to the page through `onClose`.
 */
import { Component, type FunctionComponent } from 'preact'
import { Alert } from '../../pieces/alert'
import { Field } from '../../pieces/field'
import { FULL_NAME_PATTERN, phoneDigits } from '../../pieces/field-rules'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { Form } from '../../pieces/form'
import { Skeleton } from '../../pieces/skeleton'
import { StepBack } from '../../pieces/step-back'
import { censoredPhone } from '../../tools/phone-format'
import { redraw } from '../../view/redraw'
import { CurrentQuestion } from '../current-question'
import { PhoneField } from '../phone-field'
import { VerificationCodeField } from '../verification-code-field'
import { type SignUpPage, SignUpState, type SignUpStep } from './sign-up-state'

/**
 * The props double as the `SignUpPage` that the state needs, so `merchantId` and the callbacks
 * reach it without being copied.
 */
interface CustomerRegisterProps extends SignUpPage {
  logo?: string
  /** Keeps what the shopper has typed after this form has left the page. */
  signUpState?: SignUpState
}

/**
 * The state is optional for the component but required for a step's form, because `render` passes
 * the chosen one after the spread props, where it wins over an undefined prop.
 */
type StepFormProps = CustomerRegisterProps & { signUpState: SignUpState }

/** The form for creating an account. */
export class CustomerRegister extends Component<CustomerRegisterProps> {
  /**
   * Chosen once per mounted component; a later change of the `signUpState` prop has no effect. A
   * state made here reads `this.props` at each call and so sees the latest props. A state passed
   * in keeps the page function it was made with, so its `merchantId` and `onRegister` come from
   * there.
   */
  private readonly signUpState = this.props.signUpState ?? new SignUpState(() => this.props)

  /**
   * A state that was passed in is started again on each mount. It keeps its typed text, but ends
   * in 'password' or 'phone', even if it had reached 'code' before.
   */
  override componentDidMount() {
    // In the phone app, `start` reads the phone's storage, whose answers don't redraw the page.
    void this.signUpState.start().finally(redraw)
  }

  render(props: CustomerRegisterProps) {
    const { signUpState } = this
    // A fresh state has no step, so `StepForm` is undefined and the skeleton shows. Each step has
    // a component of its own, so a change of step replaces the whole form, while the typed text
    // survives in the state.
    const StepForm = signUpState.step && STEP_FORMS[signUpState.step]
    return (
      <CurrentQuestion
        class="registration-main-container"
        step={signUpState.step}
        logo={props.logo}
      >
        {StepForm ? (
          <StepForm {...props} signUpState={signUpState} />
        ) : (
          <Skeleton lines={['80%', '100%', '100%']} />
        )}
        {signUpState.step === 'code' && <StepBack onBack={() => signUpState.showStep('phone')} />}
      </CurrentQuestion>
    )
  }
}

/**
 * `render` reads this constant after the module has loaded, so it may stand below the class. The
 * `Record` type demands a form for each `SignUpStep`.
 */
const STEP_FORMS: Record<SignUpStep, FunctionComponent<StepFormProps>> = {
  // A refused `register` leaves both passwords in place, and a success empties them. The next edit
  // of a field removes the alert, because `setFields` clears `errorText`.
  password: ({ signUpState, onClose }) => (
    <Form name="registrationForm" onSubmit={() => signUpState.register()}>
      <Greeting loginWithoutAccount={signUpState.loginWithoutAccount.email} />
      <NameField signUpState={signUpState} />
      <Field
        name="email"
        type="email"
        placeholder="Email *"
        fixedAriaLabel="Email"
        autocomplete="username"
        enterkeyhint="next"
        required
        value={signUpState.email}
        onValue={email => signUpState.setFields({ email })}
      />
      <Field
        name="password"
        type="password"
        placeholder="Password *"
        fixedAriaLabel="Password"
        autocomplete="new-password"
        enterkeyhint="next"
        required
        minLength={6}
        value={signUpState.password}
        onValue={password => signUpState.setFields({ password })}
      />
      <Field
        name="passwordConfirmation"
        type="password"
        placeholder="Password Confirmation *"
        fixedAriaLabel="Password validation"
        autocomplete="new-password"
        enterkeyhint="go"
        required
        textToRepeat={signUpState.password}
        value={signUpState.passwordConfirmation}
        onValue={passwordConfirmation => signUpState.setFields({ passwordConfirmation })}
      />
      {signUpState.errorText && <Alert>{signUpState.errorText}</Alert>}
      <FixedAriaLabelButton
        type="submit"
        class="button-pellmora-alt"
        fixedAriaLabel="password-next-step"
      >
        Sign Up
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <FixedAriaLabelButton
          class="pm-clear-button"
          fixedAriaLabel="close-password-sign-up"
          onClick={onClose}
        >
          Back
        </FixedAriaLabelButton>
      </p>
    </Form>
  ),

  // Submitting asks for a code: success moves the state to 'code', and a failure leaves this form
  // with its alert. The note about a real number appears when something is typed but `phoneDigits`
  // finds no number in it, so an empty field shows no note.
  phone: ({ signUpState, onClose }) => (
    <Form name="registrationForm" onSubmit={() => signUpState.sendCode()}>
      <Greeting loginWithoutAccount={signUpState.loginWithoutAccount.phone} />
      <NameField signUpState={signUpState} />
      <PhoneField
        placeholder="Mobile Number *"
        phone={signUpState.phone}
        onPhoneChange={phone => signUpState.setFields({ phone })}
      />
      {signUpState.phone && !phoneDigits(signUpState.phone) && (
        <p class="pm-note pm-primary-color">
          Please use your real phone number - we'll text you your password.
        </p>
      )}
      <Field
        name="email"
        type="email"
        placeholder="Email *"
        autocomplete="email"
        enterkeyhint="go"
        required
        value={signUpState.email}
        onValue={email => signUpState.setFields({ email })}
      />
      {signUpState.errorText && <Alert>{signUpState.errorText}</Alert>}
      <FixedAriaLabelButton
        type="submit"
        class="button-pellmora-alt"
        fixedAriaLabel="next-sms-sign-up"
      >
        Send me a verification code
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <FixedAriaLabelButton
          class="pm-clear-button"
          fixedAriaLabel="close-sms-sign-up"
          onClick={onClose}
        >
          Back
        </FixedAriaLabelButton>
      </p>
    </Form>
  ),

  // A refused code stays in the field, with `errorText` passed to that field instead of an
  // `Alert`. Resending runs `sendCode` again, which empties the code first. The plain buttons need
  // `type="button"`, because a button in a form submits it by default.
  code: ({ signUpState, onClose }) => (
    <Form name="tokenForm" onSubmit={() => signUpState.registerWithCode()}>
      <h2>
        We've just sent a code to <b class="sent-to">{censoredPhone(signUpState.phone)}</b>, please
        enter it below.
      </h2>
      <VerificationCodeField
        code={signUpState.code}
        onCodeChange={code => signUpState.setFields({ code })}
        errorText={signUpState.errorText}
        onResend={() => signUpState.sendCode()}
      />
      <button type="submit" class="button-pellmora-alt">
        Verify
      </button>
      <p class="login-links pm-primary-color">
        <button type="button" class="pm-clear-button" onClick={onClose}>
          Close
        </button>
        <button type="button" class="pm-clear-button" onClick={() => signUpState.showStep('phone')}>
          Wrong number?
        </button>
      </p>
    </Form>
  ),
}

/** Shows the email or phone number that has no account, so that the shopper notices a typing error. */
function Greeting({ loginWithoutAccount }: { loginWithoutAccount?: string }) {
  // `aria-labelledby` takes precedence over `aria-label`, so screen readers get the visible
  // sentence. The login comes from `start`: after 'phone_login' with 401 555 0164 the apology
  // names that number, and it doesn't change when the shopper edits the field.
  return (
    <h2 aria-label="Sign up header" aria-labelledby="sign-up-greeting">
      <span id="sign-up-greeting">
        {loginWithoutAccount ? (
          <>
            Sorry, we couldn’t find an account for <b>{loginWithoutAccount}</b>. Let’s create one:
          </>
        ) : (
          'Sign up for an account below.'
        )}
      </span>
    </h2>
  )
}

/**
 * Used by the password and phone steps, which share one `name`. The field keeps outer spaces while
 * the shopper types; the state trims them when it sends the name.
 */
function NameField({ signUpState }: { signUpState: SignUpState }) {
  return (
    <Field
      name="name"
      placeholder="Full Name *"
      fixedAriaLabel="Full name"
      autocomplete="name"
      enterkeyhint="next"
      required
      pattern={FULL_NAME_PATTERN}
      errorMessages={{ pattern: 'First and last name' }}
      value={signUpState.name}
      onValue={name => signUpState.setFields({ name })}
    />
  )
}
