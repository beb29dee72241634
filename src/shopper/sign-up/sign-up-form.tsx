/*
 * Draws the forms for creating an account from a `SignUp` object, which supplies the current step,
 * the field values and the text of a refusal. After mounting, `start` is run and the screen is
 * drawn again when it settles. Each form passes typed text back through `setFields` and hands its
 * submit to the method for that step. `STEP_FORMS` picks the form by step, and a skeleton fills
 * the place while there is no step.
 */
import { Component, type FunctionComponent } from 'preact'
import { Alert } from '../../pieces/alert'
import { Field } from '../../pieces/field'
import { FULL_NAME_PATTERN, phoneDigits } from '../../pieces/field-rules'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { Form } from '../../pieces/form'
import { Skeleton } from '../../pieces/skeleton'
import { censoredPhone } from '../../tools/phone-format'
import { refresh } from '../../view/refresh'
import { CurrentQuestion } from '../current-question'
import { PhoneField } from '../phone-field'
import { VerificationCodeField } from '../verification-code-field'
import { SignUp, type SignUpHostPage, type SignUpStep } from './sign-up'

/**
 * Extends the host page's interface because the component's own props are what `SignUp` receives
 * as its page.
 */
interface SignUpFormProps extends SignUpHostPage {
  logo?: string
}

/**
 * Step forms get the host's callbacks as well as the `SignUp` object, since their "Back" and
 * "Close" buttons call `onClose` directly.
 */
type StepFormProps = SignUpFormProps & { signUp: SignUp }

/** The forms with which a shopper creates an account, with a password or with a code by text message. */
export class SignUpForm extends Component<SignUpFormProps> {
  /**
   * Each mounted form makes its own `SignUp`. It gets a function and not the props themselves, so
   * that a call after a new render yields the current props and callbacks.
   */
  private readonly signUp = new SignUp(() => this.props)

  /**
   * `finally` draws again after a failed start too, not just after a successful one.
   */
  override componentDidMount() {
    // The texts from the sign-in are loaded. The phone's storage doesn't cause a new drawing, so `refresh`
    // does.
    void this.signUp.start().finally(refresh)
  }

  render(props: SignUpFormProps) {
    const { signUp } = this
    // While `step` is undefined this is undefined as well, and the skeleton is drawn. Otherwise it
    // is a component type that differs per step, so Preact builds a new form when the step
    // changes; the values must therefore live in `signUp` and not in the forms.
    const StepForm = signUp.step && STEP_FORMS[signUp.step]
    return (
      <CurrentQuestion class="registration-main-container" step={signUp.step} logo={props.logo}>
        {StepForm ? (
          <StepForm {...props} signUp={signUp} />
        ) : (
          <Skeleton lines={['80%', '100%', '100%']} />
        )}
      </CurrentQuestion>
    )
  }
}

/** What the screen shows in each step. */
const STEP_FORMS: Record<SignUpStep, FunctionComponent<StepFormProps>> = {
  // The confirmation field gets the current password as `textToRepeat`, so it has to be drawn
  // again when the password changes. The email has autocomplete "username" so that password
  // managers can save it together with the new password.
  password: ({ signUp, onClose }) => (
    <Form name="registrationForm" onSubmit={() => signUp.register()}>
      <Greeting unknownLogin={signUp.unknownLogin.email} />
      <NameField signUp={signUp} />
      <Field
        name="email"
        type="email"
        placeholder="Email *"
        fixedLabel="Email"
        autocomplete="username"
        enterkeyhint="next"
        required
        value={signUp.email}
        onValue={email => signUp.setFields({ email })}
      />
      <Field
        name="password"
        type="password"
        placeholder="Password *"
        fixedLabel="Password"
        autocomplete="new-password"
        enterkeyhint="next"
        required
        minLength={6}
        value={signUp.password}
        onValue={password => signUp.setFields({ password })}
      />
      <Field
        name="passwordConfirmation"
        type="password"
        placeholder="Password Confirmation *"
        fixedLabel="Password validation"
        autocomplete="new-password"
        enterkeyhint="go"
        required
        textToRepeat={signUp.password}
        value={signUp.passwordConfirmation}
        onValue={passwordConfirmation => signUp.setFields({ passwordConfirmation })}
      />
      {signUp.refusal && <Alert>{signUp.refusal}</Alert>}
      <FixedAriaLabelButton
        type="submit"
        class="button-pellmora-alt"
        fixedLabel="password-next-step"
      >
        Sign Up
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <FixedAriaLabelButton
          class="pm-clear-button"
          fixedLabel="close-password-sign-up"
          onClick={onClose}
        >
          Back
        </FixedAriaLabelButton>
      </p>
    </Form>
  ),

  // Writes the same `name` and `email` as the password form, so text typed in one fills the other.
  // There is no password here, hence the plain "email" autocomplete. The hint needs a typed phone
  // for which `phoneDigits` returns nothing: an empty field is falsy at the first test and gives
  // no hint.
  phone: ({ signUp, onClose }) => (
    <Form name="registrationForm" onSubmit={() => signUp.sendCode()}>
      <Greeting unknownLogin={signUp.unknownLogin.phone} />
      <NameField signUp={signUp} />
      <PhoneField
        placeholder="Mobile Number *"
        phone={signUp.phone}
        onPhoneChange={phone => signUp.setFields({ phone })}
      />
      {signUp.phone && !phoneDigits(signUp.phone) && (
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
        value={signUp.email}
        onValue={email => signUp.setFields({ email })}
      />
      {signUp.refusal && <Alert>{signUp.refusal}</Alert>}
      <FixedAriaLabelButton type="submit" class="button-pellmora-alt" fixedLabel="next-sms-sign-up">
        Send me a verification code
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <FixedAriaLabelButton
          class="pm-clear-button"
          fixedLabel="close-sms-sign-up"
          onClick={onClose}
        >
          Back
        </FixedAriaLabelButton>
      </p>
    </Form>
  ),

  // The refusal goes to the code field, so this form has no `Alert`. "Wrong number?" leads back to
  // the phone form, while "Close" leaves the sign-up. Both need `type="button"`: inside a form a
  // button without a type submits, which here would try to register with the code.
  code: ({ signUp, onClose }) => (
    <Form name="tokenForm" onSubmit={() => signUp.registerWithCode()}>
      <h2>
        We've just sent a code to <b class="sent-to">{censoredPhone(signUp.phone)}</b>, please enter
        it below.
      </h2>
      <VerificationCodeField
        code={signUp.code}
        onCodeChange={code => signUp.setFields({ code })}
        refusal={signUp.refusal}
        onResend={() => signUp.sendCode()}
      />
      <button type="submit" class="button-pellmora-alt">
        Verify
      </button>
      <p class="login-links pm-primary-color">
        <button type="button" class="pm-clear-button" onClick={onClose}>
          Close
        </button>
        <button type="button" class="pm-clear-button" onClick={() => signUp.showStep('phone')}>
          Wrong number?
        </button>
      </p>
    </Form>
  ),
}

/** Shows the email or phone number that has no account, so that the shopper notices a typing error. */
function Greeting({ unknownLogin }: { unknownLogin?: string }) {
  // The heading is named by the span's text, as `aria-labelledby` wins over `aria-label`. The id
  // must be unique on the page, which holds here because one step is drawn at a time. An undefined
  // or empty `unknownLogin` gives the general sentence.
  return (
    <h2 aria-label="Sign up header" aria-labelledby="sign-up-greeting">
      <span id="sign-up-greeting">
        {unknownLogin ? (
          <>
            Sorry, we couldn’t find an account for <b>{unknownLogin}</b>. Let’s create one:
          </>
        ) : (
          'Sign up for an account below.'
        )}
      </span>
    </h2>
  )
}

/**
 * Shared by the password and phone forms, so that both apply the same pattern and message to the
 * name.
 */
function NameField({ signUp }: { signUp: SignUp }) {
  return (
    <Field
      name="name"
      placeholder="Full Name *"
      fixedLabel="Full name"
      autocomplete="name"
      enterkeyhint="next"
      required
      pattern={FULL_NAME_PATTERN}
      errorMessages={{ pattern: 'First and last name' }}
      value={signUp.name}
      onValue={name => signUp.setFields({ name })}
    />
  )
}
