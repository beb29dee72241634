/*
 * Asks Google or Facebook for a token at a click and shows it as text. Both networks are prepared
 * on mount, and each button has its own handler, but the two share one output, `busy` and
 * `errorText`.
 */
import { Component } from 'preact'
import { prepareFacebookSignIn, signInWithFacebook } from '../../../src/outside/sign-in/facebook'
import { prepareGoogleSignIn, signInWithGoogle } from '../../../src/outside/sign-in/google'
import { inBackground } from '../../../src/tools/in-background'
import { createButtonHandler } from '../pieces/button-handler'

/** Shows the token that a social network returns. In the shop, this token goes to the backend. */
export class SignIn extends Component {
  busy = false
  errorText = ''
  private answer = ''

  override componentDidMount() {
    // Both preparations start at once, ahead of any click, and neither waits for the other.
    for (const prepare of [prepareGoogleSignIn, prepareFacebookSignIn]) inBackground(prepare())
  }

  private readonly requestGoogleToken = createButtonHandler(this, async () => {
    // Cleared before the request, so that a failed attempt leaves no earlier token behind the
    // error text.
    this.answer = ''
    this.answer = `Google’s token: ${await signInWithGoogle()}`
  })

  private readonly requestFacebookToken = createButtonHandler(this, async () => {
    const authorisation = await signInWithFacebook()
    // No authorisation is an outcome of its own, not a failure: it shows "Given up", while a
    // thrown failure goes to `errorText`.
    this.answer = authorisation ? `Facebook’s token: ${authorisation.accessToken}` : 'Given up'
  })

  render() {
    return (
      <section>
        <h2>Social sign-in</h2>
        <div class="outside-row">
          <button type="button" class="site quiet" onClick={() => this.requestGoogleToken()}>
            Sign in with Google
          </button>
          <button type="button" class="site quiet" onClick={() => this.requestFacebookToken()}>
            Sign in with Facebook
          </button>
        </div>
        <output class={this.errorText && 'failed'}>{this.errorText || this.answer}</output>
      </section>
    )
  }
}
