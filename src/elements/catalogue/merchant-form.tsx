/*
 * Loads a merchant's form by its id, collects the shopper's answers and sends them to the backend.
 * `Form` fetches the definition and the shopper once after mounting, and `render` then picks one
 * view from its fields: skeleton, error, thanks, sign-in notice or the form itself. Those fields
 * are plain properties and nothing here calls `setState`, so a change appears when the page is
 * drawn again from elsewhere. `SignInNotice` gives way to the form once `shopper.customer` is set.
 */
import { Component, createRef } from 'preact'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import '../../bridge/side-panel'
import { failureText } from '../../client/failure-text'
import { onPossibleSignOut } from '../../models/on-possible-sign-out'
import { Alert } from '../../pieces/alert'
import { recoverFocus } from '../../pieces/recover-focus'
import { Skeleton } from '../../pieces/skeleton'
import { backendApi } from '../services/backend-api'
import type { MerchantFormField, MerchantFormRecord } from '../services/operations'
import { shopper } from '../services/shopper'
import { waitForSiteKey } from '../services/wait-for-site-key'

interface FormProps {
  formId: string
}

/** A form with a merchant's own questions. Many pages add the element first and set `formId` later. */
export function MerchantDefinedForm({ formId }: Partial<FormProps>) {
  // The `key` makes Preact replace the whole `Form` when the id changes. Without it, the old
  // definition and answers would stay, since loading happens only on mount, and they would be sent
  // under the new id.
  return formId ? <Form key={formId} formId={formId} /> : null
}

class Form extends Component<FormProps> {
  private form?: MerchantFormRecord
  private values: Record<string, string> = {}
  private isLoading = true
  private hasLoadingFailed = false
  private isSending = false
  private sendError?: string
  /** The backend's number for the shopper's answers. Set once the answers were sent. */
  private submissionId?: string
  private isUnmounted = false
  private readonly stopWatchingSignOut = onPossibleSignOut(() => {
    this.values = {}
    this.sendError = undefined
  })

  override async componentDidMount() {
    await waitForSiteKey()
    if (this.isUnmounted) return
    // Started before the form's request so that both run side by side, and awaited before
    // `isLoading` ends. Otherwise a shopper who is already signed in could briefly see the sign-in
    // notice.
    const shopperLoaded = shopper.load()
    try {
      this.form = await backendApi.forms.getForm(this.props.formId)
      await shopperLoaded
    } catch {
      this.hasLoadingFailed = true
    }
    this.isLoading = false
  }

  override componentWillUnmount() {
    this.isUnmounted = true
    this.stopWatchingSignOut()
  }

  /**
   * Answers are stored and sent by `id`, so a field without one can't take part. `isComplete`,
   * `submit` and `render` all go through this getter, which is why they may use `id!`.
   */
  private get fields(): MerchantFormField[] {
    return (this.form?.template?.fields ?? []).filter(({ id }) => id)
  }

  private isComplete() {
    // An answer to a required field that is only spaces counts as missing. Optional fields never
    // hold up the form.
    return this.fields.every(({ id, required }) => !required || this.values[id!]?.trim())
  }

  private async submit() {
    // The button stays enabled during sending and is only marked as busy, so this check is what
    // stops a second click from sending the answers twice.
    if (this.isSending || !this.isComplete()) return
    this.isSending = true
    this.sendError = undefined
    try {
      const values = Object.fromEntries(this.fields.map(({ id }) => [id!, this.values[id!] ?? '']))
      const answer = await backendApi.forms.submitForm(this.props.formId, values)
      this.submissionId = String(answer?.id ?? '')
    } catch (reason) {
      this.sendError = failureText(reason)
    }
    this.isSending = false
  }

  render() {
    if (this.isLoading) return <Skeleton lines={['100%', '100%', '100%', '40%']} />
    if (this.hasLoadingFailed || !this.fields.length)
      return <p class="merchant-form">An error has occured. Please try again later.</p>
    // Comes before the sign-in check, so the thanks stay on the screen even if the shopper signs
    // out after sending.
    if (this.submissionId !== undefined) return <Thanks submissionId={this.submissionId} />
    if (this.form?.requires_logged_in_customer && !shopper.customer) return <SignInNotice />
    return (
      <form
        class="pm-form merchant-form"
        onSubmit={event => {
          event.preventDefault()
          this.submit()
        }}
      >
        {this.form?.title && (
          <h2 class="pm-primary-alt-color" data-hook="form-title">
            {this.form.title}
          </h2>
        )}
        {this.fields.map(({ id = '', label, placeholder, required }) => (
          <label key={id}>
            {label && (
              <>
                {label} <span class="required">*</span>
              </>
            )}
            <input
              class="pm-input"
              type="text"
              name={id}
              placeholder={placeholder}
              required={required}
              value={this.values[id] ?? ''}
              onInput={event => {
                this.values[id] = event.currentTarget.value
              }}
            />
          </label>
        ))}
        {this.sendError && <Alert>{this.sendError}</Alert>}
        <button
          type="submit"
          class={`pm-btn pm-primary-alt-background ${this.isComplete() ? '' : 'pm-unfilled'}`}
          disabled={!this.isComplete()}
          aria-busy={this.isSending}
        >
          Submit
        </button>
      </form>
    )
  }
}

function Thanks({ submissionId }: { submissionId: string }) {
  return (
    <div class="merchant-form-done pm-primary-alt-color" role="status">
      <i class="fa fa-check-circle" />
      <h2>THANK YOU!</h2>
      <p>WE'VE RECEIVED YOUR SUBMISSION</p>
      <p class="pm-note">Submission #{submissionId}</p>
    </div>
  )
}

/** Asks the shopper to sign in before the form shows. The account panel closes after the sign-in. */
class SignInNotice extends Component {
  private readonly element = createRef<HTMLDivElement>()
  private hasOpenedPanel = false

  override componentWillUnmount() {
    // The notice also unmounts when the whole form is removed. The panel closes only if this
    // notice opened it and a customer is now signed in.
    if (!this.hasOpenedPanel || !shopper.customer) return
    pellmoraWidget.customerProfileContainer?.close()
    // The panel returns the focus to the button that opened it, but that button is removed now. So the form's
    // first field gets the focus.
    const form = this.element.current?.parentElement
    // The parent is looked up while the notice is still in the page. The search for the input
    // waits for a timeout, because the form that replaces the notice may not be in the page yet.
    setTimeout(() => recoverFocus(form?.querySelector('input')))
  }

  render() {
    const { customerProfileContainer: panel } = pellmoraWidget
    return (
      <div ref={this.element} class="merchant-form-done">
        <h2 class="pm-primary-alt-color">Please login or signup to view this form</h2>
        {panel && (
          <button
            type="button"
            class="pm-btn pm-primary-alt-background"
            data-hook="login"
            onClick={() => {
              this.hasOpenedPanel = true
              panel.open()
            }}
          >
            Login / Sign up
          </button>
        )}
      </div>
    )
  }
}
